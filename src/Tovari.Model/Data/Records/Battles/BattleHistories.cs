namespace Tovari;

/// <summary>The player's past battles, from the server or, without a server, from a local file.</summary>
[WireType]
public class BattleHistories
{
    public BattleHistories()
    {
    }

    public BattleHistories(List<BattleHistorySummary>? battleHistorySummaries) => BattleHistorySummaries = battleHistorySummaries;

    public List<BattleHistorySummary>? BattleHistorySummaries { get; set; }
}

/// <summary>The side on which the owner of a history fought.</summary>
public enum BattleHistoryType
{
    ATTACK,
    DEFENCE,
}

public enum BattleKind
{
    NORMAL,
    WAR,
    LEAGUE,
    TOURNAMENT,
}

public static class BattleKindExtension
{
    /// <summary>
    /// Returns the mode for a replay of the battle. Tournaments have their own, because buildings work there even during an upgrade.
    /// </summary>
    public static BattleMode ToReplayMode(this BattleKind kind) => kind == BattleKind.TOURNAMENT ? BattleMode.Tournament : BattleMode.Multi;
}
