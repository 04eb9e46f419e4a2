namespace Tovari;

/// <summary>The kind of battle in which a campaign multiplies the experience or the drop rate.</summary>
public enum BonusCampaignType : byte
{
    MainStoryExp,
    SubStoryExp,
    FreeBattleExp,
    LeagueBattleExp,
    FreeBattleDropRate,
    TournamentBattleExp,
    LimitedStoryExp,
    ScoreEventExp,
    RaidBossEventExp,
}

/// <summary>A temporary campaign that multiplies the experience or the drop rate in one kind of battle.</summary>
[WireType]
public class BonusCampaignInfo(int id, BonusCampaignType targetType, FixedPoint rate, DateTime startTimestamp, DateTime endTimestamp)
{
    public int Id { get; set; } = id;

    public BonusCampaignType TargetType { get; set; } = targetType;

    public FixedPoint Rate { get; set; } = rate;

    public DateTime StartTimestamp { get; set; } = startTimestamp;

    public DateTime EndTimestamp { get; set; } = endTimestamp;
}
