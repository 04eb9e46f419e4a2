namespace Tovari;

/// <summary>
/// Builds something new, or clears an obstacle. The player's own client has put the element down and paid for it while he
/// chose the place; anywhere else the command does that.
/// </summary>
[WireType]
public class BuildCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int Position { get; set; }

    public MapType MapType { get; set; }

    /// <summary>The kind of statue, or of resource.</summary>
    public int SubId { get; set; }

    public int Level { get; set; }

    /// <summary>The notice that tells of the end of the construction.</summary>
    public int AlertId { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var element = player.Field.GetMapElement(Position);
        if (MapType == MapType.Decoration && player.StorageData.Get((DecorationType)SubId) < 1)
            throw new InvalidOperationException("Tried to place decoration without having any in storage! " + (DecorationType)SubId);
        if (element != null && (element.MapType != MapType || element.GetSubId() != SubId))
            throw new VokCommonException("そこには、もう施設があります。");

        element ??= Place(player.Field);
        if (element.ConfirmPayment(player.Field, element, true).Type != ResourceType.None)
            throw new VokCommonException("資源が足りません！");
        if (MapType == MapType.Decoration)
            player.StorageData.TrySubtract((DecorationType)SubId);
        if (MapType == MapType.BuildersHut)
            player.Field.UpdateBuilderLimit();
        // Only now: what is put down and taken back would count on one side alone.
        if (element.ObjectId < 0)
            player.Field.TakeFromHand(element);
        if (element.FieldSequenceId == 0)
            element.SetSequenceId(player.Field);
        element.SetAlertId(AlertId);
    }

    /// <summary>Puts down what the player can pay for.</summary>
    private MapElement Place(Field field)
    {
        // Higher levels are reached by upgrades, each of which has its price.
        var master = (Level == 0 ? MapElement.GetMaster(MapType, SubId, 0, field.MapElementMasterType) : null)
            ?? throw new VokCommonException("建設する施設が存在しません！");
        var plan = MapElement.CreateFromMaster(master);
        var cell = field.Map.GetXY(Position);
        if (!field.CheckEmptySpace(plan.Width, plan.Height, cell.t1, cell.t2))
            throw new VokCommonException("そこには、もう施設があります。");
        if (MapType != MapType.Decoration && field.IsMaxPurchases(master))
            throw new VokCommonException("これ以上は建てられません。");
        if (MapElement.CanAfford(field, master, null).Type != ResourceType.None)
            throw new VokCommonException("資源が足りません！");
        return MapElement.InstantiateFromMaster(field, master.Id, Position, false, true, false, false)!;
    }
}
