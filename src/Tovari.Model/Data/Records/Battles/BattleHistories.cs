namespace Tovari;

/// <summary>The server's answer to a request for one of the two histories.</summary>
[WireType]
public class BattleHistories
{
    public BattleHistories()
    {
    }

    public BattleHistories(List<BattleHistorySummary>? battleHistorySummaries) => BattleHistorySummaries = battleHistorySummaries;

    public List<BattleHistorySummary>? BattleHistorySummaries { get; set; }
}

/// <summary>On which side the owner of a history fought.</summary>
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
    /// <summary>How such a battle is fought again. In a tournament buildings take part on which somebody works.</summary>
    public static BattleMode ToReplayMode(this BattleKind kind) => kind == BattleKind.TOURNAMENT ? BattleMode.Tournament : BattleMode.Multi;
}
