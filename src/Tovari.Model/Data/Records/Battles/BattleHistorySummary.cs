namespace Tovari;

/// <summary>The result of a player's past battle, and the id of its replay.</summary>
[WireType]
public class BattleHistorySummary : IEqualableReplayVersion
{
    public long BattleHistoryId { get; set; }

    public BattleKind Kind { get; set; }

    /// <summary>Name of the opponent; in single-player battles, name of the stage.</summary>
    public string? OwnerName { get; set; }

    /// <summary>The opponent's leading card; in single-player battles, the card whose picture represents the stage.</summary>
    public int LeaderCardTypeId { get; set; }

    public int StealGold { get; set; }

    public int StealWheat { get; set; }

    public int StealMilk { get; set; }

    public int BreakPercent { get; set; }

    public int Stars { get; set; }

    /// <summary>Points that the attacker won or lost: league points in a league battle, otherwise trophies.</summary>
    public int AttackPoint { get; set; }

    /// <summary>Points that the defender won or lost.</summary>
    public int DefendPoint { get; set; }

    public bool IsRevenge { get; set; }

    /// <summary>Whether the owner of the history won. Not valid for league battles: use <see cref="IsWinIn"/>.</summary>
    public bool IsWin { get; set; }

    public long ReplayId { get; set; }

    public int ReplayVersion { get; set; }

    public int BuildVersionAndroid { get; set; }

    public int BuildVersionIOS { get; set; }

    public DateTime CreateDate { get; set; }

    /// <summary>In seconds; -1 when unknown.</summary>
    public int BattleTime { get; set; } = -1;

    /// <summary>Whether the defender had a shield. Such battles are left out of his list of defences.</summary>
    public bool EnabledShield { get; set; }

    /// <summary>
    /// Returns whether the owner of the history won. In league battles, an attacker wins with at least 1 star and a defender if the attacker got
    /// fewer than 3, so both can win.
    /// </summary>
    /// <param name="type">Whether the owner attacked or defended.</param>
    public bool IsWinIn(BattleHistoryType type)
    {
        if (Kind != BattleKind.LEAGUE)
            return IsWin;
        return type == BattleHistoryType.ATTACK ? Stars > 0 : Stars < 3;
    }
}
