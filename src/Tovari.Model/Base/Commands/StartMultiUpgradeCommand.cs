namespace Tovari;

/// <summary>Starts the upgrade of one or several elements. Upgrades either all or none of them.</summary>
[WireType]
public class StartMultiUpgradeCommand : MultiBuildingCommand<MapElement>
{
    private const string FAILURE_MESSAGE = "施設のアップグレードに失敗しました。";

    /// <summary>The elements that have replaced the old ones, in the same order.</summary>
    public MapElement[] OutMapElements { get; private set; } = [];

    /// <summary>IDs of the notifications about the ends of the upgrades; 0 for none.</summary>
    public int[] AlertIds { get; set; } = [];

    /// <summary>Throws if the arrays have different lengths.</summary>
    public void Verify()
    {
        if (BuildingIds.Length != Positions.Length || BuildingIds.Length != AlertIds.Length)
        {
            throw new VokCommonException($"渡す変数の長さが等しくありません ... this.BuildingIds.Length:{BuildingIds.Length}, "
                + $"this.Positions.Length:{Positions.Length}, this.AlertIds.Length:{AlertIds.Length}");
        }
    }

    /// <summary>Pays for the upgrade and replaces the element with a new one. An upgrade without a duration is finished immediately.</summary>
    public static MapElement Upgrade(Player player, MapElement target)
    {
        // The check must run before the removal of the old element, because it throws if the upgrade isn't possible.
        var next = GetAffordableUpgradeMaster(player, target, null);
        var isInstant = MapElementExtensions.GetTotalBuildTime(next) <= TimeSpan.Zero;
        target.Destroy();
        var successor = MapElement.InstantiateFromMaster(
            player.Field, isInstant ? next.Id : target.GetId(), target.MapPosition, initializeContext: !isInstant, forceUpgrading: true)!;
        successor.InheritExceptMaster(target);
        if (isInstant)
        {
            MapElement.TryToPay(null, player.Field, next, true, null);
            successor.ForceNormalState();
            successor.InitializeCommonContext();
        }
        else
        {
            successor.TryToPayUpgrade();
            successor.StartUpgrade();
        }
        successor.LogBuildStartKPI(player.Id);
        return successor;
    }

    protected override void Execute(Player player, MapElement[] buildings)
    {
        Verify();
        if (buildings.Distinct().Count() != buildings.Length)
            throw new VokCommonException(FAILURE_MESSAGE);
        CheckPrices(player, buildings);
        var successors = new MapElement[buildings.Length];
        for (var i = 0; i < buildings.Length; i++)
        {
            buildings[i].SetAlertId(AlertIds[i]);
            successors[i] = Upgrade(player, buildings[i]);
        }
        OutMapElements = successors;
    }

    /// <summary>
    /// Throws unless the player can start all upgrades together. To check this, subtracts prices and builders from a copy of his wallet.
    /// </summary>
    private static void CheckPrices(Player player, MapElement[] targets)
    {
        player.Field.TryToFreeBuilders();
        var wallet = player.Resources.Clone();
        foreach (var target in targets)
        {
            var next = GetAffordableUpgradeMaster(player, target, wallet);
            if (MapElementExtensions.GetTotalBuildTime(next) > TimeSpan.Zero)
                wallet.Builders.Subtract(MapElementExtensions.GetBuilderCost(next), ResourceChangeReason.UNKNOWN);
        }
    }

    /// <summary>Returns the master record of the next level. Throws if the upgrade isn't possible or the wallet can't pay for it.</summary>
    /// <param name="wallet">A copy from which the price is subtracted; null to check the player's own wallet without paying.</param>
    private static MapElementMaster GetAffordableUpgradeMaster(Player player, MapElement target, UserResources? wallet)
    {
        if (!target.IsCompleted() || target.GetUpgradeMaster() is not { } next)
            throw new VokCommonException(FAILURE_MESSAGE);
        var missing = MapElement.CanAfford(player.Field, next, wallet);
        if (missing.Type == ResourceType.None)
            return next;
        LogService.LogWarning("資源不足: " + missing);
        if (missing.Type == ResourceType.CastleLevel)
            LogService.LogWarning($"城レベルが不足しています。[必要城レベル: {missing.Amount}], [現在 ... {player.Field.Castle}]");
        LogService.LogError($"User {player} attempted to upgrade {target.GetId()} at {target.MapPosition}, and could not afford it");
        throw new VokCommonException(FAILURE_MESSAGE);
    }
}
