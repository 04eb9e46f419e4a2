/*
 * Holds the commands that change the layout of a base: moving elements, upgrading them and cashing
 * in cleared obstacles. A move checks the whole request before it touches the field, then lifts
 * all elements and puts them down. An upgrade replaces each building by a new element at the same
 * cell, one after the other, and hands the new ones back in OutMapElements. Requests that don't
 * fit the player's field are logged and end in a VokCommonException.
 */
namespace Tovari;

/// <summary>Moves elements of the base. They may take each other's places.</summary>
[WireType]
public class MoveCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    /// <summary>The ids of their master records.</summary>
    public List<int> BuildingId { get; set; } = [];

    /// <summary>Their cells, in the same order.</summary>
    public List<int> OldPosition { get; set; } = [];

    public List<int> NewPosition { get; set; } = [];

    public bool IsModifiedPlayer => true;

    /// <summary>
    /// Nothing is moved until the lengths, each element and the goals have passed, so a refused
    /// request leaves the base as it was.
    /// </summary>
    public void Execute(Player player)
    {
        if (BuildingId.Count != OldPosition.Count || BuildingId.Count != NewPosition.Count)
        {
            LogService.LogWarning($"User {player} attempted to move but input arrays had mismatched sizes!");
            throw new VokCommonException("無効な建物移動です。");
        }
        var field = player.Field;
        var elements = new List<MapElement>(BuildingId.Count);
        for (var i = 0; i < BuildingId.Count; i++)
            elements.Add(Find(player, i));
        // All elements and goals are judged in one call, because a goal may be a cell that another
        // of them is about to leave.
        if (!field.IsPositionAvailable(elements, NewPosition))
        {
            LogService.LogWarning($"User {player} attempted to move {Join(BuildingId)} from {Join(OldPosition)} to {Join(NewPosition)}, "
                + "which was invalid (IsPositionAvailable returned false)");
            throw new VokCommonException("移動先に既に建物があります。");
        }

        // Must be taken before the lift, since the log at the end needs the old positions.
        var former = elements.ConvertAll(static element => element.Position);
        var goals = NewPosition.ConvertAll(field.Map.GetFixedPointPositionFromMapPosition);
        // All are lifted before the first is put down, so that they can change places.
        for (var i = 0; i < elements.Count; i++)
            elements[i].MoveFirstHalf(goals[i]);
        for (var i = 0; i < elements.Count; i++)
            elements[i].MoveSecondHalf(goals[i]);
        for (var i = 0; i < elements.Count; i++)
            elements[i].LogMoveKPI(player.Id, former[i], elements[i].Position);
    }

    private static string Join(List<int> numbers) => string.Join(",", numbers);

    /// <summary>
    /// The cell alone isn't enough: the id must match too, so a request made before the element was
    /// replaced by another is refused.
    /// </summary>
    private MapElement Find(Player player, int i)
    {
        var found = player.Field.GetMapElement(OldPosition[i]);
        if (found != null && found.GetId() == BuildingId[i] && found.CanMove())
            return found;
        LogService.LogWarning($"User {player} attempted to move {BuildingId[i]} from {OldPosition[i]} to {NewPosition[i]}, "
            + $"which was invalid (target {found?.GetId().ToString() ?? "null"})");
        throw new VokCommonException("その建物を移動できません！");
    }
}

/// <summary>Starts the upgrade of one building, or of a row of walls.</summary>
[WireType]
public class StartMultiUpgradeCommand : MultiBuildingCommand<MapElement>
{
    /// <summary>What took the place of each building, in the same order.</summary>
    public MapElement[] OutMapElements { get; set; } = [];

    public int[] AlertIds { get; set; } = [];

    /// <summary>
    /// The base class silently skips the command when ids and positions differ in number, so inside
    /// Execute this check catches a wrong number of alert ids.
    /// </summary>
    public void Verify()
    {
        if (BuildingIds.Length != Positions.Length || Positions.Length != AlertIds.Length)
        {
            throw new VokCommonException($"渡す変数の長さが等しくありません ... this.BuildingIds.Length:{BuildingIds.Length}, "
                + $"this.Positions.Length:{Positions.Length}, this.AlertIds.Length:{AlertIds.Length}");
        }
    }

    /// <summary>
    /// Replaces the target by a new element that inherits its state. Without build time the new
    /// element has the next master at once and is put into its normal state; otherwise it keeps the
    /// present id and starts a construction. Returns the new element; the target is destroyed and
    /// must not be used again.
    /// </summary>
    public static MapElement Upgrade(Player player, MapElement target)
    {
        // Read before the target is destroyed, as the new element and the messages need them.
        var (id, position) = (target.GetId(), target.MapPosition);
        var next = target.GetUpgradeMaster() ?? throw new VokCommonException("アップグレードする施設が存在しません！");
        // Asked first: what can't be paid must not be replaced either.
        if (target.CanAffordUpgrade(null) is var missing && missing.Type != ResourceType.None)
            throw Refuse(player, id, position, missing);

        var isInstant = MapElementExtensions.GetTotalBuildTime(next) <= TimeSpan.Zero;
        target.Destroy();
        var element = MapElement.InstantiateFromMaster(player.Field, isInstant ? next.Id : id, position, false, !isInstant, true, false)!;
        element.InheritExceptMaster(target);
        // Here the price is really taken. An instant upgrade already has the next master and pays
        // for that one, while the other still has the old master and pays for its upgrade.
        var unpaid = isInstant ? MapElement.TryToPay(element, player.Field, element.Master, true, null) : element.TryToPayUpgrade();
        if (unpaid.Type != ResourceType.None)
            throw Refuse(player, id, position, unpaid);
        if (isInstant)
        {
            element.ForceNormalState();
            element.InitializeCommonContext();
        }
        else
            element.StartUpgrade();
        element.LogBuildStartKPI(player.Id);
        return element;
    }

    protected override void Execute(Player player, MapElement[] buildings)
    {
        Verify();
        OutMapElements = new MapElement[buildings.Length];
        for (var i = 0; i < buildings.Length; i++)
        {
            buildings[i].SetAlertId(AlertIds[i]);
            // Each upgrade is paid for before the next is checked: with 250 for three walls at 100
            // each, two are upgraded and the third throws.
            OutMapElements[i] = Upgrade(player, buildings[i]);
        }
    }

    /// <summary>
    /// Logs the details and returns the exception instead of throwing it, so that the caller's
    /// throw visibly ends its path. The exception carries only a general text.
    /// </summary>
    private static VokCommonException Refuse(Player player, int id, int position, (ResourceType Type, int Amount) missing)
    {
        LogService.LogWarning("資源不足: " + missing);
        LogService.LogError($"User {player} attempted to upgrade {id} at {position}, and could not afford it");
        return new VokCommonException("施設のアップグレードに失敗しました。");
    }
}

/// <summary>Cashes in the obstacles that have been cleared.</summary>
[WireType]
public class RemoveObstacleCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool Result { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.CashCompletedObstacles();
}
