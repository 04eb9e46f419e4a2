/*
 * Picks the tower's room layout by level: its own below LARGE_LEVEL, the common one from there on.
 */
namespace Tovari;

/// <summary>Blows at everything in front of it.</summary>
public partial class AirDefenceTower : DefenceBuilding
{
    private const int LARGE_LEVEL = 6;

    /// <summary>
    /// One array serves all towers, so callers mustn't write to it.
    /// </summary>
    private static readonly bool[,] roomsUnderLv6 = ParseRooms("111111 100011 100011 111111 111111 111111");

    public override MapType MapType => MapType.AirDefenceTower;

    public override bool[,] GetRoomsInternal() => Level < LARGE_LEVEL ? roomsUnderLv6 : Rooms.COMMON_6_6;
}
