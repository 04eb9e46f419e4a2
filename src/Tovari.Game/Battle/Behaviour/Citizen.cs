namespace Tovari;

/// <summary>Somebody who strolls through the home base.</summary>
public partial class Citizen
{
    /// <summary>The building that he belongs to.</summary>
    public MapElement? Home => throw new NotImplementedException();
}
