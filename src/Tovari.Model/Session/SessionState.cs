namespace Tovari;

/// <summary>
/// What belongs to one running game: its player, its clocks, its luck. Each thread has one, so that a server, a
/// second fight of a battle or a test beside the game meets neither its player nor its time.
/// </summary>
public sealed class SessionState
{
    [ThreadStatic]
    private static SessionState? current;

    public static SessionState Current => current ??= new SessionState();

    public Player? Player { get; set; }

    public TimeService.IClock? Clock { get; set; }

    /// <summary>Frozen while a player command or a logic step runs; the default while none does.</summary>
    public DateTime CommandTime { get; set; }

    /// <summary>What the server's clock shows. Null without a server.</summary>
    public Func<DateTime>? ServerTime { get; set; }

    public PlayStatistics Statistics { get; } = new();

    /// <summary>When the player began, as the login's answer told. Now, until then.</summary>
    public DateTime InstallTime
    {
        get => field == default ? TimeService.UtcNow : field;
        set;
    }

    /// <summary>The day of it.</summary>
    public DateTime InstallDate
    {
        get => field == default ? TimeService.UtcToday : field;
        set;
    }

    public BattleConfig BattleConfig { get; } = new();

    /// <summary>Whom a team follows until the tutorial is over.</summary>
    public General TutorialGeneral => field ??= new General(Team.TUTORIAL_GENERAL_ID);

    /// <summary>See <see cref="RandomUtils"/>.</summary>
    internal StandaloneRandom Random { get; } = new();

    internal StandaloneRandom RandomNonSync => field ??= RandomUtils.CreateNonSync();

    /// <summary>That of the battle that is being fought.</summary>
    internal RaiserManager? RaiserManager { get; set; }

    /// <summary>From now on this thread plays that game; null begins a new one.</summary>
    public static void Use(SessionState? session) => current = session;
}
