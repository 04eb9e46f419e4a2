namespace Tovari;

/// <summary>The span of time in which the fastest players of a stage can win prizes.</summary>
public class StageClearTimeRankingPrizeHeaderData
{
    public DateTime DisplayStartTimestamp { get; set; }

    /// <summary>When the ranking is frozen.</summary>
    public DateTime SnapshotTimestamp { get; set; }

    public bool IsClosed => SnapshotTimestamp <= TimeService.GetCurrentServerTime();
}
