namespace Tovari;

/// <summary>
/// The state of one running game, such as its player, clock and random numbers. <see cref="Current"/> is stored per thread, so that a server, a
/// recalculated battle or a test in the same process doesn't use the player and the time of another game.
/// </summary>
public sealed class SessionState
{
    [ThreadStatic]
    private static SessionState? current;

    public static SessionState Current => current ??= new SessionState();

    public Player? Player { get; set; }

    public TimeService.IClock? Clock { get; set; }

    /// <summary>
    /// The time that the rules of the game use, set for player commands and simulation steps. The default value stands for the current time.
    /// </summary>
    public DateTime CommandTime { get; set; }

    /// <summary>Returns the server's time. If null, <see cref="TimeService.UtcNow"/> is used instead.</summary>
    public Func<DateTime>? ServerTime { get; set; }

    public PlayStatistics Statistics { get; } = new();

    /// <summary>The time of the player's first start, which the server returns at login. If unknown, the current time.</summary>
    public DateTime InstallTime
    {
        get => field == default ? TimeService.UtcNow : field;
        set;
    }

    /// <summary>The day of <see cref="InstallTime"/>.</summary>
    public DateTime InstallDate
    {
        get => field == default ? TimeService.UtcToday : field;
        set;
    }

    public BattleConfig BattleConfig { get; } = new();

    /// <summary>The general of all teams until the tutorial is over.</summary>
    public General TutorialGeneral => field ??= new General(Team.TUTORIAL_GENERAL_ID);

    /// <summary>The random numbers that influence battles.</summary>
    internal StandaloneRandom Random { get; } = new();

    internal StandaloneRandom RandomNonSync => field ??= RandomUtils.CreateRandomNonSync();

    /// <summary>Ends temporary changes of stats during battles.</summary>
    internal RaiserManager? RaiserManager { get; set; }

    /// <summary>Sets the session of the current thread; null for a new one.</summary>
    public static void Use(SessionState? session) => current = session;
}
