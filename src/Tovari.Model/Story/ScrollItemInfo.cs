namespace Tovari;

/// <summary>An event or another temporary offer in the attack menu's list.</summary>
/// <param name="eventMaster">Null for limited stories and clear-time prizes.</param>
/// <param name="id">The id of the chapter, event or stage.</param>
/// <param name="enable">Whether the player meets the conditions for taking part.</param>
public readonly record struct ScrollItemInfo(
    ScrollItemInfo.ItemType type, IEventMaster? eventMaster, DateTime startDate, DateTime? EndDate, int id, bool enable)
{
    public enum ItemType : byte
    {
        ScoreEvent,
        LimitedStory,
        StageClearTimeRankingPrize,
        RaidBossEvent,
    }
}
