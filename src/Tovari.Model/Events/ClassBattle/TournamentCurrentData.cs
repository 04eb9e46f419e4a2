namespace Tovari;

/// <summary>All that the tournament's screens show.</summary>
[WireType]
public class TournamentCurrentData
{
    public ClassRatingList<TournamentClass> ClassRates { get; set; } = [];

    /// <summary>In the order in which they are shown.</summary>
    public List<Pair<TournamentTermPrizeKey, ItemSet>> TermPrizes { get; set; } = [];

    public TournamentTerm? Term { get; set; }

    public TournamentUser TournamentUser { get; set; } = new();

    /// <summary>The server enters the player in the next term.</summary>
    public bool IsAutoEntry { get; set; }

    public bool IsReadFirstSenario { get; set; }

    /// <summary>What a battle can take.</summary>
    public Dictionary<ResourceType, int> LootableResources { get; set; } = [];

    public DateTime EntryStartDate { get; set; }

    public DateTime EntryEndDate { get; set; }

    /// <summary>Of the next round, as is its end.</summary>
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

    /// <summary>Null for those at the top.</summary>
    public TournamentClass? NextTournamentClass { get; set; }

    public int TournamentRate { get; set; }
}

/// <summary>What a prize is for.</summary>
[WireType]
public struct TournamentTermPrizeKey(TournamentClass tournamentClass, int winCount) : IEquatable<TournamentTermPrizeKey>
{
    private const int CLASS_STEP = 100;

    public TournamentClass TournamentClass = tournamentClass;
    public int WinCount = winCount;

    public readonly bool Equals(TournamentTermPrizeKey other) => (TournamentClass, WinCount) == (other.TournamentClass, other.WinCount);

    public override readonly bool Equals(object? obj) => obj is TournamentTermPrizeKey other && Equals(other);

    public override readonly int GetHashCode() => (int)TournamentClass * CLASS_STEP + WinCount;

    public override readonly string ToString() => $"tournamentClass:{TournamentClass} winCount:{WinCount}";
}
