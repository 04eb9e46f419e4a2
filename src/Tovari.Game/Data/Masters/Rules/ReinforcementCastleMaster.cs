namespace Tovari;

public partial class ReinforcementCastleMaster
{
    /// <summary>Less room than this isn't worth a request for more units.</summary>
    private const int SMALLEST_ROOM = 20;

    public bool IsFull(int heldCost) => UnitCapacity - heldCost < SMALLEST_ROOM;

    public int GetAvailableUnits(int heldUnits) => Math.Min(heldUnits, SquadNumber);

    /// <summary>How far the attacker's losses have filled the gauge.</summary>
    public int GetDamagePercentage(int damage) => Damage == 0 ? 0 : (int)Math.Min(100, damage * 100L / Damage);
}
