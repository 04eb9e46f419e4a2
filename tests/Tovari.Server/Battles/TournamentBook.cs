namespace Tovari.Server;

/// <summary>The state of the tournament. Each term consists of one period for entries and one for each round.</summary>
public sealed class TournamentBook
{
    /// <summary>Start of the first term; <c>default</c> before the first update.</summary>
    public DateTime Begin { get; set; }

    /// <summary>Number of periods that have ended since <see cref="Begin"/>.</summary>
    public int Periods { get; set; }

    public Dictionary<long, Contestant> Contestants { get; set; } = [];

    /// <summary>Final rankings of past seasons, the oldest first.</summary>
    public List<List<SeasonPlace>> Seasons { get; set; } = [];
}

public sealed record SeasonPlace(long UserId, int Rate);

/// <summary>A user's state in the tournament.</summary>
public sealed class Contestant
{
    public long UserId { get; set; }

    public int Rate { get; set; } = TournamentRules.INITIAL_RATE;

    /// <summary>Highest rating in the current season.</summary>
    public int BestRate { get; set; } = TournamentRules.INITIAL_RATE;

    /// <summary>Whether the user has entered and is waiting for the first round.</summary>
    public bool IsEntered { get; set; }

    /// <summary>Whether the user is entered for each following term automatically.</summary>
    public bool IsAutoEntered { get; set; }

    /// <summary>Whether the home screen shows news about the tournament.</summary>
    public bool IsNotifiedInTown { get; set; } = true;

    public bool HasReadScenario { get; set; }

    /// <summary>Wins that haven't been sent to the client yet.</summary>
    public int PendingWins { get; set; }

    /// <summary>The user's terms, the newest last.</summary>
    public List<Entry> Entries { get; set; } = [];

    /// <summary>Result of the user's last term; null if there is none or he has already seen it.</summary>
    public TournamentResultPopupData? Result { get; set; }

    /// <summary>Result of the user's last season; null if there is none or he has already seen it.</summary>
    public TournamentSeasonResultPopupData? SeasonResult { get; set; }

    public Entry? RunningEntry => Entries.LastOrDefault() is { IsFinished: false } entry ? entry : null;

    public TournamentClass Class => ClassLadder<TournamentClass>.GetClass(Rate);
}

/// <summary>A user's participation in one term.</summary>
public sealed class Entry
{
    public long Id { get; set; }

    public DateTime Start { get; set; }

    public DateTime End { get; set; }

    public int StartRate { get; set; }

    public int EndRate { get; set; }

    public bool IsFinished { get; set; }

    /// <summary>Whether the user has received the prize for the term.</summary>
    public bool IsPaid { get; set; }

    public List<Bout> Bouts { get; set; } = [];

    public int Wins => Bouts.Count(static bout => bout.IsWon);

    public TournamentClass Class => ClassLadder<TournamentClass>.GetClass(StartRate);
}

/// <summary>A user's part in one round. Each opponent attacks a copy of the other's town, which was made at the start of the round.</summary>
public sealed class Bout
{
    public DateTime Start { get; set; }

    public DateTime End { get; set; }

    /// <summary>User id of the opponent; 0 if the user has none in this round.</summary>
    public long Enemy { get; set; }

    public int EnemyRate { get; set; }

    /// <summary>The enemy's player data with his town, serialized at the start of the round.</summary>
    public byte[] Town { get; set; } = [];

    /// <summary>Id of the user's attack in the battle history; 0 if there is none.</summary>
    public long OwnBattle { get; set; }

    /// <summary>Id of the enemy's attack in the battle history; 0 if there is none.</summary>
    public long EnemyBattle { get; set; }

    public bool IsFinished { get; set; }

    public bool IsWon { get; set; }

    public bool CanAttack => !IsFinished && OwnBattle == 0 && TimeService.UtcNow < End;
}
