namespace Tovari;

/// <summary>A trap that watches a disc around itself.</summary>
public abstract partial class RangeTrap : Trap
{
    protected RangeTrapMaster? trapMaster;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.RangeTrapMaster;

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        trapMaster = RangeTrapMaster.Extract(Master);
    }
}
