namespace Tovari;

/// <summary>The player's current state in the tournament, and general data about it.</summary>
[WireType]
public class TournamentCurrentData
{
    public ClassRatingList<TournamentClass> ClassRates { get; set; } = [];

    /// <summary>The prizes, in display order.</summary>
    public List<Pair<TournamentTermPrizeKey, ItemSet>> TermPrizes { get; set; } = [];

    public TournamentTerm? Term { get; set; }

    public TournamentUser TournamentUser { get; set; } = new();

    /// <summary>Whether the server automatically enters the player for each new tournament.</summary>
    public bool IsAutoEntry { get; set; }

    public bool IsReadFirstSenario { get; set; }

    /// <summary>The resources that can be looted in a battle.</summary>
    public Dictionary<ResourceType, int> LootableResources { get; set; } = [];

    public DateTime EntryStartDate { get; set; }

    public DateTime EntryEndDate { get; set; }

    /// <summary>Start of the next round, which ends at <see cref="RoundEndDate"/>.</summary>
    public DateTime RoundStartDate { get; set; }

    public DateTime RoundEndDate { get; set; }

    public TournamentSummaryData SummaryData { get; set; } = new();

    public bool IsEntry
    {
        get => SummaryData.IsEntry;
        set => SummaryData.IsEntry = value;
    }

    public bool IsNotifyTown
    {
        get => SummaryData.IsNotifyTown;
        set => SummaryData.IsNotifyTown = value;
    }

    public bool HasRound => SummaryData.HasRound;

    public bool CanAttack => SummaryData.CanAttack;

    public TournamentRound? LastRound => HasRound ? Term?.Rounds.LastOrDefault() : null;

    public bool CanCancelEntry => !HasRound && TimeService.UtcNow < EntryEndDate;
}

[WireType]
public class TournamentUser
{
    public TournamentClass TournamentClass { get; set; }

    /// <summary>The next higher class; null in the highest one.</summary>
    public TournamentClass? NextTournamentClass { get; set; }

    public int TournamentRate { get; set; }
}

/// <summary>The key of a prize, which depends on the class and the number of wins.</summary>
[WireType]
public struct TournamentTermPrizeKey(TournamentClass tournamentClass, int winCount) : IEquatable<TournamentTermPrizeKey>
{
    private const int CLASS_HASH_FACTOR = 100;

    public TournamentClass TournamentClass = tournamentClass;
    public int WinCount = winCount;

    public readonly bool Equals(TournamentTermPrizeKey other) => (TournamentClass, WinCount) == (other.TournamentClass, other.WinCount);

    public override readonly bool Equals(object? obj) => obj is TournamentTermPrizeKey other && Equals(other);

    public override readonly int GetHashCode() => (int)TournamentClass * CLASS_HASH_FACTOR + WinCount;

    public override readonly string ToString() => $"tournamentClass:{TournamentClass} winCount:{WinCount}";
}
