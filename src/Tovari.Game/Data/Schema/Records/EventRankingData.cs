namespace Tovari;

/// <summary>The ranking of one event.</summary>
public abstract class EventRankingData<TRow, TTable>(int eventId, TRow[]? rankers, TRow? myself, int myRankerIndex, TRow? nextBorder)
    : RankingData<TRow, TTable>(rankers, myself, myRankerIndex)
    where TRow : EventRankingUserData, IFlatSerializable<TTable>, new()
    where TTable : Table
{
    public int EventId { get; set; } = eventId;

    /// <summary>The row at which the next better prizes begin; null for none.</summary>
    public TRow? NextBorder { get; set; } = nextBorder;
}
