namespace Tovari;

/// <summary>A player in one round of a tournament, with the result of his attack on his opponent.</summary>
[WireType]
public class TournamentRoundUser : IEqualableReplayVersion
{
    public string? Name { get; set; }

    public TournamentClass TournamentClass { get; set; }

    public int TournamentRate { get; set; }

    public int LeaderCardTypeId { get; set; }

    /// <summary>0 or less without a replay.</summary>
    public long ReplayId { get; set; }

    /// <summary>Whether this player has attacked his opponent, not whether he was attacked.</summary>
    public bool IsAttacked { get; set; }

    public int Stars { get; set; }

    /// <summary>In percent.</summary>
    public int BrokenRate { get; set; }

    /// <summary>In seconds.</summary>
    public int BattleTime { get; set; }

    public bool IsWin { get; set; }

    public int ReplayVersion { get; set; }

    public int BuildVersionAndroid { get; set; }

    public int BuildVersionIOS { get; set; }

    /// <summary>Null if the masters don't contain the card.</summary>
    public CardType? LeaderCardType => Master<CardType>.GetOrDefault(LeaderCardTypeId);
}
