namespace Tovari;

/// <summary>
/// Starts the construction of a new element or the clearing of an obstacle. On the player's device, the UI has already placed the element and paid
/// for it. On a server, this command does both.
/// </summary>
[WireType]
public class BuildCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int Position { get; set; }

    public MapType MapType { get; set; }

    /// <summary>The kind of statue, resource or obstacle; 0 for other elements.</summary>
    public int SubId { get; set; }

    public int Level { get; set; }

    /// <summary>ID of the notification about the end of the construction or clearing.</summary>
    public int AlertId { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var element = player.Field.GetMapElement(Position);
        if (MapType == MapType.Decoration && player.StorageData.Get((DecorationType)SubId) < 1)
            throw new InvalidOperationException("Tried to place decoration without having any in storage! " + (DecorationType)SubId);
        if (element != null && (element.MapType != MapType || element.GetSubId() != SubId))
            throw new VokCommonException("そこには、もう施設があります。");

        element ??= PlaceNewElement(player.Field);
        if (element.ConfirmPayment(player.Field, element, true).Type != ResourceType.None)
            throw new VokCommonException("資源が足りません！");
        if (MapType == MapType.Decoration)
            player.StorageData.TrySubtract((DecorationType)SubId);
        if (MapType == MapType.BuildersHut)
            player.Field.UpdateBuilderLimit();
        // The final ID is assigned only now. Otherwise an element that the player placed and took back would use up an ID on his device, but not on
        // the server.
        if (element.ObjectId < 0)
            player.Field.AssignFinalId(element);
        if (element.FieldSequenceId == 0)
            element.SetSequenceId(player.Field);
        element.SetAlertId(AlertId);
    }

    /// <summary>Places the new element. Throws if the player may not build it there or can't pay for it.</summary>
    private MapElement PlaceNewElement(Field field)
    {
        // Only level 0 can be built. Higher levels are reached by upgrades, each of which has its price.
        var master = (Level == 0 ? MapElement.GetMaster(MapType, SubId, 0, field.MapElementMasterType) : null)
            ?? throw new VokCommonException("建設する施設が存在しません！");
        var newElement = MapElement.CreateFromMaster(master);
        var cell = field.Map.GetXY(Position);
        if (!field.CheckEmptySpace(newElement.Width, newElement.Height, cell.t1, cell.t2))
            throw new VokCommonException("そこには、もう施設があります。");
        if (MapType != MapType.Decoration && field.IsMaxPurchases(master))
            throw new VokCommonException("これ以上は建てられません。");
        if (MapElement.CanAfford(field, master, null).Type != ResourceType.None)
            throw new VokCommonException("資源が足りません！");
        return MapElement.InstantiateFromMaster(field, master.Id, Position, initializeContext: true)!;
    }
}
