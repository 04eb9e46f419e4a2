namespace Tovari;

/// <summary>Which battles a campaign is for.</summary>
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

/// <summary>A campaign that multiplies what battles of one kind give.</summary>
[WireType]
public class BonusCampaignInfo(int id, BonusCampaignType targetType, FixedPoint rate, DateTime startTimestamp, DateTime endTimestamp)
{
    public int Id { get; set; } = id;

    public BonusCampaignType TargetType { get; set; } = targetType;

    public FixedPoint Rate { get; set; } = rate;

    public DateTime StartTimestamp { get; set; } = startTimestamp;

    public DateTime EndTimestamp { get; set; } = endTimestamp;
}
