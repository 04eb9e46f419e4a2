namespace Tovari;

/// <summary>The reinforcement castle behind a request on a timeline was filled further.</summary>
[WireType]
public class UpdateReinfCastleCostsNotify
{
    private DateTime notifyDate = TimeService.UtcNow;

    public long TweetMessageId { get; set; }

    public int TargetCost { get; set; }

    public int TargetMaxCost { get; set; }

    /// <summary>Notices may overtake each other; the latest date counts.</summary>
    public DateTime NotifyDate => notifyDate;
}
