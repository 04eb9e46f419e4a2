/*
 * Keeps the player's attacks and the attacks on his town in two separate caches with one shared
 * base. The base loads the list for its battle type, then applies the server's add and remove
 * notifications; GameCache holds back those that arrive during loading. The subclasses only choose
 * the battle type, the read date and the badge.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The player's last battles, as stored on the server, newest first.</summary>
public abstract class BattleHistoryCache : GameCache<BattleHistorySummary>
{
    private const int MaxBattles = 10;

    protected abstract BattleHistoryType BattleHistoryType { get; }

    protected override void Load()
        => Load(Session.ExecuteBattleService(new GetBattleHistoryCommand(BattleHistoryType, 0)), static battles => battles.BattleHistorySummaries);

    /// <summary>
    /// Compares strictly, so a battle created exactly at the last read date isn't new.
    /// </summary>
    protected override int GetNotifyCount() => Elements.Count(battle => battle.CreateDate > LastReadDate);

    protected override void Subscribe()
    {
        Subscribe<AddBattleHistoryNotify>(notice =>
        {
            // Both caches subscribe to this notification, so each skips the other's type. A battle
            // already in the list, recognized by its id, changes nothing.
            if (notice.Type != BattleHistoryType || !TryAdd(notice.Summary!, battle => battle.BattleHistoryId == notice.Summary!.BattleHistoryId))
                return;
            // TryAdd appends at the end, so sorting must come before trimming: an eleventh battle
            // that is the newest moves to index 0, and the oldest, at index 10, is removed.
            Elements.Sort(static (a, b) => b.CreateDate.CompareTo(a.CreateDate));
            if (Elements.Count > MaxBattles)
                TryRemove(Elements[^1]);
            UpdateNotifyCount();
        });
        Subscribe<RemoveBattleHistoryNotify>(notice =>
        {
            if (notice.Type == BattleHistoryType)
                TryRemove(Elements.Find(battle => battle.BattleHistoryId == notice.HistoryId));
        });
    }
}

public class AttackHistoryCache : BattleHistoryCache
{
    public static AttackHistoryCache Instance => World.Current.State<AttackHistoryCache>();

    protected override BattleHistoryType BattleHistoryType => BattleHistoryType.ATTACK;

    protected override ReadDateType ReadDateType => ReadDateType.AttackHistory;

    protected override NotifyCountType? BatchType => NotifyCountType.AttackHistory;
}

/// <summary>The attacks of others on the player's town.</summary>
public class DefenceHistoryCache : BattleHistoryCache
{
    public static DefenceHistoryCache Instance => World.Current.State<DefenceHistoryCache>();

    protected override BattleHistoryType BattleHistoryType => BattleHistoryType.DEFENCE;

    protected override ReadDateType ReadDateType => ReadDateType.DefenceHistory;

    protected override NotifyCountType? BatchType => NotifyCountType.DefenceHistory;
}
