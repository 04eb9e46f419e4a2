namespace Tovari;

/// <summary>The home of one builder. Can't be upgraded: the levels in the master data hold the prices of successive huts.</summary>
public class BuilderHut : Building
{
    private static readonly bool[,] matrix = ParseRooms("000 010 000");

    public override MapType MapType => MapType.BuildersHut;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_4_4;

    public override bool[,] GetMatrix() => matrix;

    public override MapElementMaster? GetUpgradeMaster() => null;

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        Field.UpdateBuilderLimit();
    }
}
