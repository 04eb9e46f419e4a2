namespace Tovari;

/// <summary>Does something to one element of the player's base. It fails when the element has changed meanwhile.</summary>
[WireType]
public abstract class BuildingCommand<T> : PlayerCommand where T : MapElement
{
    public DateTime CommandTime { get; set; }

    /// <summary>The id of its master record.</summary>
    public int BuildingId { get; set; }

    /// <summary>Its cell.</summary>
    public int Position { get; set; }

    public bool IsModifiedPlayer => true;

    public T Building
    {
        set => (BuildingId, Position) = (value.GetId(), value.MapPosition);
    }

    public void Execute(Player player) => Execute(player, CommandUtils.GetMapElement<T>(player.Field, Position, BuildingId));

    protected abstract void Execute(Player player, T building);
}

/// <summary>Does something to several elements at once. All must be there before the first one is touched.</summary>
[WireType]
public abstract class MultiBuildingCommand<T> : PlayerCommand where T : MapElement
{
    public DateTime CommandTime { get; set; }

    public int[] BuildingIds { get; set; } = [];

    public int[] Positions { get; set; } = [];

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        if (Positions.Length == BuildingIds.Length)
            Execute(player, [.. Positions.Zip(BuildingIds, (position, id) => CommandUtils.GetMapElement<T>(player.Field, position, id))]);
    }

    protected abstract void Execute(Player player, T[] buildings);
}

/// <summary>Turns a construction whose time is up into the finished building.</summary>
[WireType]
public class CompleteUpgradeCommand : BuildingCommand<MapElement>
{
    /// <summary>What stands there now.</summary>
    public MapElement? OutMapElement { get; set; }

    protected override void Execute(Player player, MapElement building)
    {
        OutMapElement = building.CompleteUpgrade(player);
        player.Field.SyncUserResources();
    }
}

/// <summary>Stops a construction. Half the price comes back, and a building that grew is as it was.</summary>
[WireType]
public class CancelConstructionCommand : BuildingCommand<MapElement>
{
    /// <summary>What stands there now; null for nothing.</summary>
    public MapElement? OutMapElement { get; set; }

    protected override void Execute(Player player, MapElement building)
    {
        OutMapElement = null;
        var wasUpgrading = building.IsUpgrading();
        if (wasUpgrading || building.IsUnderConstructioning())
            Refund(player, building, wasUpgrading ? building.GetUpgradeMaster()! : building.Master);
        building.LogBuildCancelKPI(player.Id);
        building.Destroy();
        if (!wasUpgrading)
            return;
        var former = MapElement.InstantiateFromMaster(player.Field, BuildingId, Position, false, false, false, false)!;
        former.InheritExceptMaster(building);
        former.InitializeCommonContext();
        former.Move(former.GetLeftTopPosition());
        OutMapElement = former;
    }

    private static void Refund(Player player, MapElement building, MapElementMaster paid)
    {
        var (type, amount) = MapElementExtensions.GetPrice(paid, building.Field);
        if (type is ResourceType.Gold or ResourceType.Wheat or ResourceType.Milk)
        {
            player.Resources.GetResourceByType(type)!.Add(amount / 2, ResourceChangeReason.CANCEL_BUILD,
                "::建物建築キャンセルの返却(CancelConstructionCommand)", true, -1, building.ToString());
        }
    }
}
