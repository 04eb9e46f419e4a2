namespace Tovari;

/// <summary>Strolls through the home base.</summary>
public abstract partial class BuildingModeAlgorithm(Unit unit) : BaseUnitAlgorithm(unit)
{
    public Citizen Citizen => throw new NotImplementedException();
}
