namespace Tovari;

/// <summary>Changes one element of the home base. Fails if there is no element with this master ID at the position.</summary>
[WireType]
public abstract class BuildingCommand<T> : PlayerCommand where T : MapElement
{
    public DateTime CommandTime { get; set; }

    /// <summary>Master ID of the element.</summary>
    public int BuildingId { get; set; }

    public int Position { get; set; }

    public T Building
    {
        set => (BuildingId, Position) = (value.GetId(), value.MapPosition);
    }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => Execute(player, CommandUtils.GetMapElement<T>(player.Field, Position, BuildingId));

    protected abstract void Execute(Player player, T building);
}

/// <summary>Changes several elements of the home base together, or none of them if one can't be found.</summary>
[WireType]
public abstract class MultiBuildingCommand<T> : PlayerCommand where T : MapElement
{
    public DateTime CommandTime { get; set; }

    // Parallel arrays: entries with the same index belong to one element. The IDs are master IDs.
    public int[] BuildingIds { get; set; } = [];

    public int[] Positions { get; set; } = [];

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        if (BuildingIds.Length == Positions.Length)
            Execute(player, [.. BuildingIds.Zip(Positions, (id, position) => CommandUtils.GetMapElement<T>(player.Field, position, id))]);
    }

    protected abstract void Execute(Player player, T[] buildings);
}

/// <summary>Completes a construction or upgrade whose time is over: replaces the element with the finished one.</summary>
[WireType]
public class CompleteUpgradeCommand : BuildingCommand<MapElement>
{
    public MapElement? OutMapElement { get; private set; }

    protected override void Execute(Player player, MapElement building)
    {
        if (building.IsCompleted())
            throw new VokCommonException("工事中ではありません。");
        if (!building.CheckCompletion())
            throw new VokCommonException("まだ工事が終わっていません。");
        OutMapElement = building.CompleteUpgrade(player);
        player.Field.SyncUserResources();
    }
}

/// <summary>Moves a producer's stock into the wallet, as far as there is room.</summary>
[WireType]
public class CollectCommand : BuildingCommand<ResourceProduceBuilding>
{
    public int OutAmount { get; private set; }

    protected override void Execute(Player player, ResourceProduceBuilding building) => OutAmount = building.RetrieveResource();
}

[WireType]
public class BarrackChangeTimeCommand : BuildingCommand<Barrack>
{
    /// <summary>Time after the start of the battle at which the units come out, in seconds.</summary>
    public int SpawnTime { get; set; }

    protected override void Execute(Player player, Barrack building) => building.ChangeAttackTime(SpawnTime);
}

[WireType]
public class BarrackChangePrototype : BuildingCommand<Barrack>
{
    /// <summary>−1 empties the barrack.</summary>
    public long NewCardId { get; set; }

    protected override void Execute(Player player, Barrack building) => building.SetCard(CommandUtils.GetCard(player, NewCardId));
}

[WireType]
public class RotateRailgunCommand : BuildingCommand<Railgun>
{
    protected override void Execute(Player player, Railgun building) => building.Rotate();
}

[WireType]
public class SwitchModeBallistaCommand : BuildingCommand<Ballista>
{
    protected override void Execute(Player player, Ballista building) => building.SwitchMode();
}
