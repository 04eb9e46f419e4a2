namespace Tovari;

/// <summary>Strolls through the home base.</summary>
public partial class BuildingModeAlgorithm(Unit unit) : UnwrittenAlgorithm(unit)
{
    public Citizen Citizen => throw new NotImplementedException();
}
