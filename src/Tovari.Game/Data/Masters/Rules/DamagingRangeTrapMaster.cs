namespace Tovari;

public partial class DamagingRangeTrapMaster
{
    private const int BURNS_PER_SECOND = 5;

    /// <summary>What screens show for a bomb's fire, which burns every tenth frame.</summary>
    public int GetDisplayBurnDamage() => Damage * BURNS_PER_SECOND;
}
