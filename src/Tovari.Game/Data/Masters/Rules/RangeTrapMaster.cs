namespace Tovari;

public partial class RangeTrapMaster
{
    /// <summary>The trigger values of any trap that watches a disc; null for other records.</summary>
    public static RangeTrapMaster? Extract(MapElementMaster master) => master.SpecializationType switch
    {
        MapElementSpecialization.RangeTrapMaster => master.GetSpecialization(new RangeTrapMaster()),
        MapElementSpecialization.DamagingRangeTrapMaster => master.GetSpecialization(new DamagingRangeTrapMaster())?.RangeTrapMaster,
        MapElementSpecialization.TrapAmbushMaster => master.GetSpecialization(new TrapAmbushMaster())?.RangeTrapMaster,
        MapElementSpecialization.TrapSpringMaster => master.GetSpecialization(new TrapSpringMaster())?.RangeTrapMaster,
        _ => null,
    };
}
