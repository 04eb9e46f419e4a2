namespace Tovari;

/// <summary>One past battle of a player, and what is needed to play it again.</summary>
[WireType]
public class BattleHistorySummary : IEqualableReplayVersion
{
    public long BattleHistoryId { get; set; }

    public BattleKind Kind { get; set; }

    /// <summary>The opponent.</summary>
    public string? OwnerName { get; set; }

    /// <summary>The opponent's leading card.</summary>
    public int LeaderCardTypeId { get; set; }

    public int StealGold { get; set; }

    public int StealWheat { get; set; }

    public int StealMilk { get; set; }

    public int BreakPercent { get; set; }

    public int Stars { get; set; }

    /// <summary>What the attacker won or lost, in league points for a league battle and in trophies otherwise.</summary>
    public int AttackPoint { get; set; }

    /// <inheritdoc cref="AttackPoint"/>
    public int DefendPoint { get; set; }

    public bool IsRevenge { get; set; }

    /// <summary>For the history's owner. Means nothing for league battles: <see cref="IsWinIn"/> knows better.</summary>
    public bool IsWin { get; set; }

    public long ReplayId { get; set; }

    public int ReplayVersion { get; set; }

    public int BuildVersionAndroid { get; set; }

    public int BuildVersionIOS { get; set; }

    public DateTime CreateDate { get; set; }

    /// <summary>In seconds; -1 when unknown.</summary>
    public int BattleTime { get; set; } = -1;

    public bool EnabledShield { get; set; }

    public bool IsWinIn(BattleHistoryType type)
    {
        if (Kind != BattleKind.LEAGUE)
            return IsWin;
        return type == BattleHistoryType.ATTACK ? Stars > 0 : Stars < 3;
    }
}
