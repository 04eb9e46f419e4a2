namespace Tovari;

/// <summary>A building whose units go out during a battle.</summary>
public abstract partial class ArmyBuilding : Building
{
    private ArmyBuildingMaster? armyMaster;

    /// <summary>Each unit that goes out.</summary>
    public ActionWrapper<Unit> SummonUnitObservers = new();

    public int MaxCapacity => armyMaster!.UnitCapacity;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.ArmyBuildingMaster;

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref armyMaster);
    }
}
