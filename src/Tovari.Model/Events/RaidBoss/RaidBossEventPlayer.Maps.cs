/*
 * Moves a player's raid level and charges him for planning maps at that level. The level sets the
 * wheat price through the event's linear cost, and it changes in two ways: the player lowers it
 * himself a limited number of times a day, or a finished map of his own raises or lowers it.
 * Lowering doesn't check for a new day, so TryResetLevelDownCount has to run first for the count
 * to be today's.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The player's raid level and the maps that he plans at it.</summary>
public partial class RaidBossEventPlayer
{
    private const string UNEXPECTED = "Unexpeceted state !! :: ";

    /// <summary>
    /// Without the event's master the limit is 0, so lowering is refused.
    /// </summary>
    private int LevelDownLimit => Event?.LevelDownLimit ?? 0;

    public int RemainingLevelDownCount => Math.Max(0, LevelDownLimit - LevelDownCount);

    /// <summary>Where lowering would lead.</summary>
    public int LoweredLevel => Math.Max(INITIAL_SETTING_LEVEL, Level - (Event?.LevelDownValue ?? 0));

    public bool CanLevelDown() => Level > INITIAL_SETTING_LEVEL && LevelDownCount < LevelDownLimit;

    public bool TryLevelDown()
    {
        if (Level <= INITIAL_SETTING_LEVEL)
            throw new VokCommonException("レベルはこれ以上下げられません", true);
        if (LevelDownCount >= LevelDownLimit)
            throw new VokCommonException("難易度を下げられる上限を超えています", true);
        // The step stops at level 1: from level 7 with a step of 10, Max(1, -3) gives 1.
        Level = LoweredLevel;
        LevelDownCount++;
        return true;
    }

    /// <summary>Begins a new day when its hour has passed.</summary>
    /// <param name="time">The server's: a device's own clock would give another day.</param>
    public bool TryResetLevelDownCount(DateTime time)
    {
        var hours = Event?.LevelDownLimitResetHours ?? 0;
        // With hours = 4, a reset on Monday at 05:00 still covers Tuesday 03:00, which counts as
        // Monday; Tuesday 04:00 starts a new day. A time before the last reset changes nothing.
        if (GetDay(time, hours) <= GetDay(ResetLevelDownCountDate, hours))
            return false;
        (LevelDownCount, ResetLevelDownCountDate) = (0, time);
        return true;
    }

    /// <summary>Moves the planner's level when his map is over.</summary>
    public void ChangeLevel(RaidBossEventMap eventMap, bool success)
    {
        if (!IsMineRaidBossEventMap(eventMap))
            return;
        if (success && eventMap.IsAlive())
        {
            LogService.LogError("作戦マップの防衛力が0以上なのでレベルが上昇できません: mapid" + eventMap.MapId);
            return;
        }
        if (!success && !eventMap.IsEnd())
        {
            LogService.LogError("作戦マップの有効期限内なのでレベルが減少できません: mapid" + eventMap.MapId);
            return;
        }
        // A missing map type makes the change null, which counts as 0. Otherwise the result is
        // clamped: level 98 with a prize of 3 ends at 99, level 2 with a penalty of 5 at 1.
        var change = success ? eventMap.MapType?.Prize : -eventMap.MapType?.Penalty;
        Level = Math.Clamp(Level + (change ?? 0), INITIAL_SETTING_LEVEL, MAX_SETTING_LEVEL);
    }

    public bool IsMineRaidBossEventMap(RaidBossEventMap eventMap) => eventMap.OwnerPlayerId == UserId;

    /// <param name="id">Of the map that he has planned.</param>
    public void SetActiveOwnLevel(long id)
    {
        ActiveOwnMap = id;
        // A null list also counts as not containing the id, and an id already listed isn't added
        // twice.
        if (AvailableMaps?.Contains(id) != true)
            AvailableMaps = [.. AvailableMaps ?? [], id];
    }

    public Pair<ResourceType, int> GetCreateMapCost() => new(CREATE_MAP_COST_RESOURCE_TYPE, Event?.CreateMapCost.GetValue(Level) ?? 0);

    public bool HasEnoughCreateMapCost(Player player) =>
        GetCreateMapCost() is var cost && player.Resources.GetResourceByType(cost.t1)!.CanAfford(cost.t2);

    /// <summary>Takes the wheat and the plan, or neither.</summary>
    public void PayCreateMapCost(Player player, StrategyPlanningItemType useStrategyPlanningItemType)
    {
        if (!HasEnoughCreateMapCost(player))
            throw new InvalidOperationException(UNEXPECTED + "not enough resource.");
        var needsItem = useStrategyPlanningItemType.SettingType != StrategyPlanningSettingType.Dummy;
        var (category, itemId) = (ItemBox.CategoryType.StrategyPlanningItem, useStrategyPlanningItemType.Id);
        // This check has to precede the first subtraction, or the wheat would be gone when it
        // throws.
        if (needsItem && player.ItemBox.GetItemCount(category, itemId) < 1)
            throw new InvalidOperationException(UNEXPECTED + "not enough strategyPlanningItem.");
        var (type, amount) = GetCreateMapCost();
        player.Resources.GetResourceByType(type)!.Subtract(amount, ResourceChangeReason.RAIDBOSS_EVENT_CREATE_MAP_COST, "", "");
        if (needsItem)
            player.ItemBox.SubtructItem(category, itemId, 1, ResourceChangeReason.RAIDBOSS_EVENT_USE_STRATEGY_PLANNING_ITEM, "", -1);
    }

    /// <summary>
    /// Subtracting hours from a date that was never set would throw, so it yields the earliest day
    /// instead.
    /// </summary>
    private static DateTime GetDay(DateTime time, int hours) => time.Ticks < TimeSpan.FromHours(hours).Ticks ? default : time.AddHours(-hours).Date;
}
