namespace Tovari;

/// <summary>Throws light units out of the battle.</summary>
public partial class TrapSpring : RangeTrap
{
    public override MapType MapType => MapType.TrapSpring;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.TrapSpringMaster;

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_2_2;
}
