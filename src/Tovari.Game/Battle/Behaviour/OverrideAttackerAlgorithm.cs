namespace Tovari;

/// <summary>Puts another behaviour in the place of a unit's own for a while.</summary>
public partial class OverrideAttackerAlgorithm : Algorithm
{
    public virtual Algorithm TemporaryAlgorithm => throw new NotImplementedException();
}
