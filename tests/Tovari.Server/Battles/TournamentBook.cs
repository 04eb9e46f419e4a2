namespace Tovari.Server;

/// <summary>Terms follow each other: a period for entries, then one for each round.</summary>
public sealed class TournamentBook
{
    /// <summary>When the first term began; unset before anybody has asked.</summary>
    public DateTime Begin { get; set; }

    /// <summary>How many periods have ended since.</summary>
    public int Periods { get; set; }

    public Dictionary<long, Contestant> Contestants { get; set; } = [];

    /// <summary>The rankings of the seasons that are over, the oldest first.</summary>
    public List<List<SeasonPlace>> Seasons { get; set; } = [];
}

public sealed record SeasonPlace(long UserId, int Rate);

/// <summary>What the tournament knows of one user.</summary>
public sealed class Contestant
{
    public long UserId { get; set; }

    public int Rate { get; set; } = TournamentRules.FIRST_RATE;

    /// <summary>In this season.</summary>
    public int BestRate { get; set; } = TournamentRules.FIRST_RATE;

    public bool IsEntered { get; set; }

    public bool IsAutoEntered { get; set; }

    public bool IsNotifiedInTown { get; set; } = true;

    public bool HasReadScenario { get; set; }

    /// <summary>Not told to the client yet.</summary>
    public int PendingWins { get; set; }

    /// <summary>The newest last.</summary>
    public List<Entry> Entries { get; set; } = [];

    public TournamentResultPopupData? Result { get; set; }

    public TournamentSeasonResultPopupData? SeasonResult { get; set; }

    public Entry? Running => Entries.LastOrDefault() is { IsFinished: false } entry ? entry : null;

    public TournamentClass Class => ClassLadder<TournamentClass>.GetClass(Rate);
}

/// <summary>One term of a user.</summary>
public sealed class Entry
{
    public long Id { get; set; }

    public DateTime Start { get; set; }

    public DateTime End { get; set; }

    public int StartRate { get; set; }

    public int EndRate { get; set; }

    public bool IsFinished { get; set; }

    public bool IsPaid { get; set; }

    public List<Bout> Bouts { get; set; } = [];

    public int Wins => Bouts.Count(static bout => bout.IsWon);

    public TournamentClass Class => ClassLadder<TournamentClass>.GetClass(StartRate);
}

/// <summary>One round: both attack the town that the other had at its beginning.</summary>
public sealed class Bout
{
    public DateTime Start { get; set; }

    public DateTime End { get; set; }

    public long Enemy { get; set; }

    public int EnemyRate { get; set; }

    /// <summary>The enemy's record, as it travels.</summary>
    public byte[] Town { get; set; } = [];

    /// <summary>Battles in the histories; 0 before the attack.</summary>
    public long OwnBattle { get; set; }

    public long EnemyBattle { get; set; }

    public bool IsFinished { get; set; }

    public bool IsWon { get; set; }

    public bool CanAttack => !IsFinished && OwnBattle == 0 && TimeService.UtcNow < End;
}
