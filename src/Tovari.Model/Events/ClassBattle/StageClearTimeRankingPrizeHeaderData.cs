namespace Tovari;

/// <summary>The period in which the fastest players of a stage can win prizes.</summary>
[WireType]
public class StageClearTimeRankingPrizeHeaderData
{
    public int StageId { get; set; }

    /// <summary>The number of this period. Clients use it to request the prizes and the final ranking.</summary>
    public int SnapshotVersion { get; set; }

    public DateTime DisplayStartTimestamp { get; set; }

    /// <summary>End of the period. The server then stores the final ranking.</summary>
    public DateTime SnapshotTimestamp { get; set; }

    public bool IsReleased => DisplayStartTimestamp <= TimeService.GetCurrentServerTime();

    public bool IsClosed => SnapshotTimestamp <= TimeService.GetCurrentServerTime();
}
