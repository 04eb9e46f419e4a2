namespace Tovari;

/// <summary>
/// Cancels a construction or upgrade and refunds half of its price, unless it was paid in gems. Elements that were placed, but not
/// bought yet, are removed without a refund.
/// </summary>
[WireType]
public class CancelConstructionCommand : BuildingCommand<MapElement>
{
    private const string RESOURCE_CHANGE_COMMENT = "::建物建築キャンセルの返却(CancelConstructionCommand)";

    /// <summary>The element at its previous level after a cancelled upgrade; null after a cancelled construction.</summary>
    public MapElement? OutMapElement { get; private set; }

    /// <summary>Returns the refund. The player gets only as much of it as his wallet has room for.</summary>
    public static (ResourceType Type, int Amount) GetRefund(MapElement building) =>
        building.GetPaidPrice() is var (type, price) && UserResources.STORAGE_RESOURCE_TYPES.Contains(type) ? (type, price / 2) : MapElement.NO_RESOURCE;

    protected override void Execute(Player player, MapElement building)
    {
        OutMapElement = null;
        var isUpgrading = building.IsUpgrading();
        if (!isUpgrading && !building.IsUnderConstructioning() && !building.RequiresPurchase())
            throw new VokCommonException("工事中ではありません。");
        if (!building.RequiresPurchase())
        {
            var (type, amount) = GetRefund(building);
            if (amount > 0)
                player.Resources.GetResourceByType(type)!.Add(amount, ResourceChangeReason.CANCEL_BUILD, RESOURCE_CHANGE_COMMENT, true, -1, building.ToString());
        }
        building.LogBuildCancelKPI(player.Id);
        // Releases the card of a building that was never completed.
        if (!isUpgrading && building is IBarrack barrack)
            new BarrackManager(barrack).SetCard(null);
        building.Destroy();
        if (!isUpgrading)
            return;
        var restored = MapElement.InstantiateFromMaster(player.Field, BuildingId, Position)!;
        restored.InheritExceptMaster(building);
        restored.InitializeCommonContext();
        restored.Move(restored.GetLeftTopPosition());
        OutMapElement = restored;
    }
}
