namespace Tovari;

/// <summary>What a tesla trap turns into during a battle.</summary>
public partial class TeslaTower : DefenceBuilding
{
    private static readonly bool[,] matrix = ParseRooms("000 010 000");

    public override MapType MapType => MapType.TeslaTower;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_4_4;

    public override bool[,] GetMatrix() => matrix;
}
