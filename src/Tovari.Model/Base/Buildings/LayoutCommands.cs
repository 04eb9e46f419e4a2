/*
 * Applies a player's requests that change the elements of the base: moving, upgrading, finishing
 * work for gems, storing a statue, paying for cleared obstacles and switching the field's element.
 * The request arrives in the properties, and Execute applies it to the player. The move, finish
 * and statue commands look up their element by position and refuse a missing one before they
 * change anything. Moves and upgrades of several elements check the whole list before the first
 * element changes. An upgrade replaces the element by a new object, so later code must use
 * OutMapElements and not the old references.
 */
namespace Tovari;

/// <summary>Moves elements together: they may take each other's places.</summary>
[WireType]
public class MoveCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    // Side by side: each entry is one element.
    public List<int> BuildingId { get; set; } = [];

    /// <summary>
    /// Must match the field at execution: the element is looked up here, and its ID is then
    /// compared with BuildingId.
    /// </summary>
    public List<int> OldPosition { get; set; } = [];

    public List<int> NewPosition { get; set; } = [];

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        // Zip stops at the shortest list, so without this check surplus entries would be dropped
        // silently.
        if (BuildingId.Count != OldPosition.Count || BuildingId.Count != NewPosition.Count)
        {
            LogService.LogWarning($"User {player} attempted to move but input arrays had mismatched sizes!");
            throw new VokCommonException("無効な建物移動です。");
        }
        var field = player.Field;
        var elements = new List<MapElement>();
        foreach (var (id, position, target) in BuildingId.Zip(OldPosition, NewPosition))
        {
            // This loop only collects. One wrong ID, empty position or immovable element rejects
            // the whole move while nothing has moved yet.
            var element = field.GetMapElement(position);
            if (element == null || element.GetId() != id || !element.CanMove())
            {
                LogService.LogWarning($"User {player} attempted to move {id} from {position} to {target}, "
                    + $"which was invalid (target {element?.GetId().ToString() ?? "null"})");
                throw new VokCommonException("その建物を移動できません！");
            }
            elements.Add(element);
        }
        // Gets the whole group at once, because a target may be occupied by an element that moves
        // away in the same command.
        if (!field.IsPositionAvailable(elements, NewPosition))
        {
            LogService.LogWarning($"User {player} attempted to move {string.Join(',', BuildingId)} from {string.Join(',', OldPosition)} "
                + $"to {string.Join(',', NewPosition)}, which was invalid (IsPositionAvailable returned false)");
            throw new VokCommonException("移動先に既に建物があります。");
        }

        // All first halves run before any second half. If A goes from 10 to 20 and B from 20 to
        // 10, neither arrives while the other still has its first half to do.
        var targets = NewPosition.ConvertAll(field.Map.GetFixedPointPositionFromMapPosition);
        foreach (var (element, target) in elements.Zip(targets))
            element.MoveFirstHalf(target);
        foreach (var (element, target) in elements.Zip(targets))
        {
            // Read before the second half, because the log needs the position on both sides of it.
            var from = element.Position;
            element.MoveSecondHalf(target);
            element.LogMoveKPI(player.Id, from, element.Position);
        }
    }
}

/// <summary>Starts the upgrade of one or several elements: of all, or of none.</summary>
[WireType]
public class StartMultiUpgradeCommand : MultiBuildingCommand<MapElement>
{
    private const string FAILURE = "施設のアップグレードに失敗しました。";

    /// <summary>What stands there now, in the same order.</summary>
    public MapElement[] OutMapElements { get; private set; } = [];

    /// <summary>The notices that tell of the ends.</summary>
    public int[] AlertIds { get; set; } = [];

    public void Verify()
    {
        // AlertIds is read by index during the upgrades, so a short array would fail only after
        // earlier elements had been replaced.
        if (BuildingIds.Length != Positions.Length || BuildingIds.Length != AlertIds.Length)
        {
            throw new VokCommonException($"渡す変数の長さが等しくありません ... this.BuildingIds.Length:{BuildingIds.Length}, "
                + $"this.Positions.Length:{Positions.Length}, this.AlertIds.Length:{AlertIds.Length}");
        }
    }

    /// <summary>Pays, and puts the upgrading successor in the element's place. An upgrade that takes no time is done at once.</summary>
    public static MapElement Upgrade(Player player, MapElement target)
    {
        // Checked while the old element still stands: a refusal must leave the base as it was.
        var next = CheckPrice(player, target, null);
        // Decides the whole path: an instant upgrade gets the ID of the next level and goes
        // straight to the normal state, while a timed one keeps its current ID and starts as
        // upgrading.
        var isInstant = MapElementExtensions.GetTotalBuildTime(next) <= TimeSpan.Zero;
        // The successor is created at the same map position, so the old element has to go first.
        // The old object still holds its contents for the inheritance below.
        target.Destroy();
        var successor = MapElement.InstantiateFromMaster(
            player.Field, isInstant ? next.Id : target.GetId(), target.MapPosition, false, !isInstant, true, false)!;
        // Carries over what belongs to this building and not to its level, such as the spells of a
        // laboratory or the units of a reinforcement castle.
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
        // An element listed twice would pass the price check twice, but the second upgrade would
        // then work on an element that is already destroyed.
        if (buildings.Distinct().Count() != buildings.Length)
            throw new VokCommonException(FAILURE);
        CheckPrices(player, buildings);
        var successors = new MapElement[buildings.Length];
        for (var i = 0; i < buildings.Length; i++)
        {
            // Must come before Upgrade, which destroys this element.
            buildings[i].SetAlertId(AlertIds[i]);
            successors[i] = Upgrade(player, buildings[i]);
        }
        OutMapElements = successors;
    }

    /// <summary>Tries all upgrades with a copy of the wallet.</summary>
    private static void CheckPrices(Player player, MapElement[] targets)
    {
        // Comes before the copy is made, so that the copy already counts the builders freed here.
        player.Field.TryToFreeBuilders();
        var wallet = player.Resources.Clone();
        foreach (var target in targets)
        {
            // The copy pays for each upgrade in turn, so the sum is tested. With 1000 in the
            // wallet and two upgrades at 600, the first leaves 400 and the second is refused,
            // before any element is replaced.
            var next = CheckPrice(player, target, wallet);
            // Builders are taken separately, and only for upgrades that take time; an instant one
            // leaves them free for the next in the list.
            if (MapElementExtensions.GetTotalBuildTime(next) > TimeSpan.Zero)
                wallet.Builders.Subtract(MapElementExtensions.GetBuilderCost(next), ResourceChangeReason.UNKNOWN, "", "");
        }
    }

    /// <summary>Returns the next level, if the wallet can pay for it; otherwise tells what is missing.</summary>
    /// <param name="wallet">One to try things with, which pays; null for the player's own, which doesn't yet.</param>
    private static MapElementMaster CheckPrice(Player player, MapElement target, UserResources? wallet)
    {
        // Refuses an element that is still under work, and one that has no further level.
        if (!target.IsCompleted() || target.GetUpgradeMaster() is not { } next)
            throw new VokCommonException(FAILURE);
        var missing = MapElement.CanAfford(player.Field, next, wallet);
        // None means that nothing is missing. Any other type names the first obstacle, which can
        // also be the castle level and not only a resource.
        if (missing.Type == ResourceType.None)
            return next;
        LogService.LogWarning("資源不足: " + missing);
        if (missing.Type == ResourceType.CastleLevel)
            LogService.LogWarning($"城レベルが不足しています。[必要城レベル: {missing.Amount}], [現在 ... {player.Field.Castle}]");
        LogService.LogError($"User {player} attempted to upgrade {target.GetId()} at {target.MapPosition}, and could not afford it");
        throw new VokCommonException(FAILURE);
    }
}

/// <summary>Finishes a construction, an upgrade or a clearing at once for gems.</summary>
[WireType]
public class FinishUpgradeCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int Position { get; set; }

    public MapType MapType { get; set; }

    public int SubId { get; set; }

    public int Level { get; set; }

    /// <summary>False without enough gems.</summary>
    public bool Result { get; private set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var element = player.Field.GetMapElement(Position) ?? throw new VokCommonException("座標に対象の施設が存在しません。");
        var cost = element.GetInstantCompletionCost();
        var gems = player.Resources.Gems!;
        // Too few gems is a normal outcome: the command ends without an exception or a change, and
        // the caller has to read Result.
        Result = gems.CanAfford(cost);
        if (!Result)
            return;
        var reason = element.BuildingType == VKBuildingType.ObstacleType
            ? ResourceChangeReason.FINISH_REMOVE_OBSTACLE
            : ResourceChangeReason.FINISH_BUILD;
        // Comes before the completion, because the log text states the time that is being skipped.
        var spent = gems.Subtract(cost, reason, $"::建物建築・アップグレードの即時完了に使用({element})",
            $"{element} 短縮時間【{element.BuildCompleteTime - TimeService.CommandTime}】");
        element.InstantlyComplete(false);
        PlayStatistics.Instance.TellUsedGems(spent, StatisticsNames.GetAppsFlyerName(element));
    }
}

/// <summary>Puts a statue back into the storage.</summary>
[WireType]
public class RemoveDecorationCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int Position { get; set; }

    public int SubId { get; set; }

    public int Level { get; set; }

    public int AlertId { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        // The type test also covers an empty position. Sub-ID and level must match too, so that a
        // different statue isn't put away.
        if (player.Field.GetMapElement(Position) is not Decoration statue || statue.GetSubId() != SubId || statue.Level != Level)
        {
            throw new InvalidOperationException($"Tried to remove decoration that wasn't there? Got {player.Field.GetMapElement(Position)}, "
                + $"expected {(DecorationType)SubId} level {Level}");
        }
        statue.Destroy();
        player.StorageData.Add((DecorationType)SubId, 1, false);
        statue.LogRemoveKPI(player.Id);
    }
}

/// <summary>Pays for the obstacles that are cleared.</summary>
[WireType]
public class RemoveObstacleCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool Result { get; private set; }

    public bool IsModifiedPlayer => true;

    /// <summary>
    /// Names no obstacle; the player's method determines which completed ones are paid for.
    /// </summary>
    public void Execute(Player player) => player.CashCompletedObstacles();
}

/// <summary>
/// Changes the element of the whole field, not of a single building.
/// </summary>
[WireType]
public class ChangeBuildingElementCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public CardElement Element { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.Field.ChangeElement(Element);
}
