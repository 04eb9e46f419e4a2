using System.Collections.Concurrent;
using Tovari.Engine;

namespace Tovari.Server;

/// <summary>
/// A server for tests and developers. One thread handles the requests of all connections, one at a time. Without such a thread,
/// <see cref="RunOnServer"/> handles the waiting requests on the caller's thread.
/// </summary>
public sealed class GameServer : IDisposable
{
    private readonly BlockingCollection<Action> queue = [];
    private readonly Dictionary<Type, object> states = [];
    private readonly Thread? thread;
    private readonly World? world;
    private readonly OffsetClock clock;
    private readonly List<(TimeSpan Interval, DateTime Next, Action Action)> timers = [];
    private bool isRunningOnCallerThread;

    /// <param name="folder">The folder for the server's data; null to keep the data only in memory.</param>
    /// <param name="simulatedPlayers">Minimum number of players that the server plays itself. Their bases are copied from stages.</param>
    /// <param name="clockOffset">Minimum lead of the server's clock over <paramref name="clock"/>.</param>
    /// <param name="clock">The clock that <paramref name="clockOffset"/> is added to; null for the system clock.</param>
    /// <param name="hasThread">Whether the server has a thread. Clients on a network need one.</param>
    public GameServer(
        string? folder = null, int simulatedPlayers = 0, TimeSpan clockOffset = default, TimeService.IClock? clock = null, bool hasThread = true)
    {
        Files = new ServerFiles(folder);
        this.clock = new OffsetClock(clock) { Offset = clockOffset };
        ModelSession = new SessionState { Clock = this.clock };
        Accounts = new AccountStore(Files, ModelSession.Clock);
        if (hasThread)
        {
            thread = new Thread(Run) { IsBackground = true, Name = "Server" };
            thread.Start();
        }
        else
        {
            var caller = World.HasCurrent ? World.Current : null;
            world = ServerContent.Open(isSecondary: true);
            World.SetCurrent(caller);
        }
        RunOnServer(() =>
        {
            Accounts.Load();
            MoveClockForwardTo(Accounts.All.Select(static account => account.LastAccess).DefaultIfEmpty().Max());
            for (var i = Accounts.All.Count(static account => account.IsSimulated); i < simulatedPlayers; i++)
                SimulatedPlayers.Add(this, i);
        });
        RunEvery(TimeSpan.FromSeconds(1), new Matches(this).EndOverdueMatches);
        RunEvery(TimeSpan.FromSeconds(1), new StageReports(this).EndAbandonedBattles);
        RunEvery(TimeSpan.FromSeconds(1), new Tournaments(this).Update);
        RunEvery(TimeSpan.FromSeconds(2), new Leagues(this).RunSimulatedAttacks);
        RunEvery(TimeSpan.FromSeconds(1), new ScoreCourses(this).SendRankingPrizes);
        RunEvery(TimeSpan.FromSeconds(1), new RaidBossMaps(this).SendRankingPrizes);
        RunEvery(TimeSpan.FromSeconds(1), new ClearTimes(this).EndPeriod);
        if (simulatedPlayers == 0)
            return;
        RunEvery(TimeSpan.FromSeconds(1), new SimulatedFriends(this).Update);
        RunEvery(TimeSpan.FromSeconds(3), new RaidBossHelpers(this).Update);
    }

    public AccountStore Accounts { get; }

    /// <summary>Duration of a tournament's entry period and of each round.</summary>
    public TimeSpan TournamentRoundDuration { get; init; } = TimeSpan.FromHours(1);

    internal ServerFiles Files { get; }

    /// <summary>The session that static properties of the model use while the server works for no particular user.</summary>
    internal SessionState ModelSession { get; }

    /// <summary>Errors that the server has caught, for tests and the console.</summary>
    public ConcurrentQueue<Exception> Errors { get; } = [];

    /// <param name="connectionHash">Distinguishes the connection from others of the same user.</param>
    public ClientSession OpenSession(Action<byte[], byte[]> sendAnswer, string connectionHash = "") => new(this, sendAnswer) { ConnectionHash = connectionHash };

    public void Post(ClientSession session, byte[] request) => Post(() => session.Handle(request));

    public void Post(Action action)
    {
        if (!queue.IsAddingCompleted)
            queue.Add(action);
    }

    /// <summary>Runs the action when the server isn't handling another request, and waits for its end.</summary>
    public void RunOnServer(Action action)
    {
        if (Thread.CurrentThread == thread || isRunningOnCallerThread)
        {
            action();
            return;
        }
        using var done = new ManualResetEventSlim();
        Exception? failure = null;
        Post(() =>
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                failure = error;
            }
            done.Set();
        });
        if (thread == null)
            ProcessQueueOnCallerThread(() => !done.IsSet);
        else
            done.Wait();
        if (failure != null)
            throw new InvalidOperationException(failure.Message, failure);
    }

    /// <summary>
    /// Returns the server's data of this type. The first call loads it from its file, or creates it if there is none. Changes must be saved with
    /// <see cref="Save{T}"/>.
    /// </summary>
    public T GetState<T>() where T : class, new()
    {
        if (!states.TryGetValue(typeof(T), out var state))
            states.Add(typeof(T), state = Files.Read<T>("state-" + typeof(T).Name) ?? new T());
        return (T)state;
    }

    public void Save<T>() where T : class, new() => Files.Write("state-" + typeof(T).Name, GetState<T>());

    /// <summary>Writes all uncommitted changes to the disk. Must be called before the answer to a request is sent.</summary>
    internal void Commit()
    {
        try
        {
            Files.Commit();
        }
        catch (IOException error)
        {
            // The next call writes these changes, too.
            LogError(error);
        }
    }

    public void MoveClock(TimeSpan span) => RunOnServer(() => clock.Offset += span);

    /// <summary>Changes a user's record and saves it. During the change, static properties of the model refer to this user.</summary>
    public void ChangePlayer(Account account, Action<Player> change)
    {
        var before = SessionState.Current;
        SessionState.Use(account.ModelSession);
        try
        {
            change(account.Player);
        }
        finally
        {
            SessionState.Use(before);
        }
        Accounts.Save(account);
    }

    /// <summary>Runs the action repeatedly between requests, at most once per interval on the server's clock.</summary>
    public void RunEvery(TimeSpan interval, Action action) => Post(() => timers.Add((interval, clock.UtcNow + interval, action)));

    public void LogError(Exception error)
    {
        Errors.Enqueue(error);
        LogService.LogWarning("Server: " + error);
    }

    public void Dispose()
    {
        Post(new Matches(this).EndAllMatches);
        queue.CompleteAdding();
        thread?.Join();
        if (world == null)
            return;
        ProcessQueueOnCallerThread(() => !queue.IsCompleted);
        world.Dispose();
    }

    /// <summary>
    /// Moves the clock forward to the last access, in case the server's clock was ahead in an earlier run. Otherwise the server would refuse a
    /// player's new battles for stages as older than his last one.
    /// </summary>
    private void MoveClockForwardTo(DateTime last)
    {
        if (last > clock.UtcNow)
            clock.Offset += last - clock.UtcNow;
    }

    private void Run()
    {
        SessionState.Use(ModelSession);
        using var content = ServerContent.Open(isSecondary: false);
        while (!queue.IsCompleted)
            Step(TimeSpan.FromMilliseconds(100));
    }

    /// <summary>Works on the caller's thread, whose own world and session are restored afterwards.</summary>
    private void ProcessQueueOnCallerThread(Func<bool> mustContinue)
    {
        var (caller, game) = (World.HasCurrent ? World.Current : null, SessionState.Current);
        World.SetCurrent(world);
        SessionState.Use(ModelSession);
        isRunningOnCallerThread = true;
        while (mustContinue())
            Step(TimeSpan.Zero);
        isRunningOnCallerThread = false;
        SessionState.Use(game);
        World.SetCurrent(caller);
    }

    private void Step(TimeSpan timeout)
    {
        if (queue.TryTake(out var next, timeout))
            RunAndCommit(next);
        for (var i = 0; i < timers.Count; i++)
        {
            var (interval, at, action) = timers[i];
            if (at > clock.UtcNow)
                continue;
            timers[i] = (interval, clock.UtcNow + interval, action);
            RunAndCommit(action);
        }
    }

    private void RunAndCommit(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            LogError(error);
        }
        Commit();
    }

    private sealed class OffsetClock(TimeService.IClock? clock) : TimeService.IClock
    {
        public TimeSpan Offset { get; set; }

        public DateTime UtcNow => (clock?.UtcNow ?? DateTime.UtcNow) + Offset;
    }
}
