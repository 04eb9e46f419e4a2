namespace Tovari;

/// <summary>Throws stones far, but not near.</summary>
public partial class Mortar : DefenceBuilding
{
    public override MapType MapType => MapType.Mortar;
}
