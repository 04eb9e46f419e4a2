/*
 * Gives the bomb its map kind, its specialization and its rooms, from which MapElement derives
 * cells and centre.
 */
namespace Tovari;

/// <summary>Explodes and leaves a fire.</summary>
public partial class TrapBomb : RangeTrap
{
    public override MapType MapType => MapType.TrapBomb;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.DamagingRangeTrapMaster;

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_4_4;
}
