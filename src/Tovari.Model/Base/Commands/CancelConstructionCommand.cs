namespace Tovari;

/// <summary>
/// Gives a construction or upgrade up. Half of its price comes back, but no gems; what was put down and not bought yet goes
/// without a refund.
/// </summary>
[WireType]
public class CancelConstructionCommand : BuildingCommand<MapElement>
{
    private const string COMMENT = "::建物建築キャンセルの返却(CancelConstructionCommand)";

    /// <summary>What stands there now; null for nothing.</summary>
    public MapElement? OutMapElement { get; private set; }

    /// <summary>What comes back, as far as the wallet has room for it.</summary>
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
                player.Resources.GetResourceByType(type)!.Add(amount, ResourceChangeReason.CANCEL_BUILD, COMMENT, true, -1, building.ToString());
        }
        building.LogBuildCancelKPI(player.Id);
        // The guard of a house that never stood is free again.
        if (!isUpgrading && building is IBarrack barrack)
            new BarrackManager(barrack).SetCard(null);
        building.Destroy();
        if (!isUpgrading)
            return;
        var former = MapElement.InstantiateFromMaster(player.Field, BuildingId, Position, false, false, false, false)!;
        former.InheritExceptMaster(building);
        former.InitializeCommonContext();
        former.Move(former.GetLeftTopPosition());
        OutMapElement = former;
    }
}
