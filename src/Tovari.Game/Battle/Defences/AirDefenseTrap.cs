namespace Tovari;

/// <summary>Fires a missile at what flies over it.</summary>
public partial class AirDefenseTrap : RangeTrap
{
    public override MapType MapType => MapType.AirDefenseTrap;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.DamagingRangeTrapMaster;

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_2_2;
}
