/*
 * Gives the rolling trap its kind, its specialization and its footprint; CurrentPosition is worked
 * out anew at each read from the map cell and the size of the rooms.
 */
namespace Tovari;

/// <summary>A boulder that rolls through the base.</summary>
public partial class TrapBall : Trap, IMoveableTrap
{
    public VectorFixedPoint2 CurrentPosition => GetCenterPosition();

    public override MapType MapType => MapType.TrapBall;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.TrapBallMaster;

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_2_2;
}
