using System.Collections.Concurrent;
using Tovari.Engine;

namespace Tovari.Server;

/// <summary>
/// A server for tests and developers. One thread owns all that it knows and does everything in order; connections only hand
/// it requests. Without a thread of its own it works whenever <see cref="Do"/> is called, for whoever calls.
/// </summary>
public sealed class GameServer : IDisposable
{
    private readonly BlockingCollection<Action> work = [];
    private readonly Dictionary<Type, object> states = [];
    private readonly Thread? thread;
    private readonly World? world;
    private readonly LaterClock clock;
    private readonly List<(TimeSpan Interval, DateTime Next, Action Action)> timers = [];
    private bool isAtWork;

    /// <param name="folder">Where it remembers; null for a server that forgets.</param>
    /// <param name="simulatedPlayers">So many others live here, with bases of the stages.</param>
    /// <param name="later">How far its clock is ahead. It never goes back.</param>
    /// <param name="clock">Of what; null for the device's.</param>
    /// <param name="hasThread">Else nobody may ask over a network.</param>
    public GameServer(
        string? folder = null, int simulatedPlayers = 0, TimeSpan later = default, TimeService.IClock? clock = null, bool hasThread = true)
    {
        Files = new ServerFiles(folder);
        this.clock = new LaterClock(clock) { Ahead = later };
        Game = new SessionState { Clock = this.clock };
        Accounts = new AccountBook(Files, Game.Clock);
        if (hasThread)
        {
            thread = new Thread(Run) { IsBackground = true, Name = "Server" };
            thread.Start();
        }
        else
        {
            var caller = World.HasCurrent ? World.Current : null;
            world = ServerContent.Open(isAside: true);
            World.Use(caller);
        }
        Do(() =>
        {
            Accounts.Load();
            GoOnFrom(Accounts.All.Select(static account => account.LastAccess).DefaultIfEmpty().Max());
            for (var i = Accounts.All.Count(static account => account.IsSimulated); i < simulatedPlayers; i++)
                SimulatedPlayers.Add(this, i);
        });
        Every(TimeSpan.FromSeconds(1), new Matches(this).EndOverdue);
        Every(TimeSpan.FromSeconds(1), new StageReports(this).EndLeftBattles);
        Every(TimeSpan.FromSeconds(1), new Tournaments(this).Update);
        Every(TimeSpan.FromSeconds(2), new Leagues(this).LetOthersAttack);
        Every(TimeSpan.FromSeconds(1), new ScoreCourses(this).PayRankings);
        Every(TimeSpan.FromSeconds(1), new RaidBossMaps(this).PayRankings);
        Every(TimeSpan.FromSeconds(1), new ClearTimes(this).EndPeriod);
        if (simulatedPlayers == 0)
            return;
        Every(TimeSpan.FromSeconds(1), new Neighbours(this).Act);
        Every(TimeSpan.FromSeconds(3), new RaidBossHelpers(this).Act);
    }

    public AccountBook Accounts { get; }

    /// <summary>How long a tournament takes entries, and how long each of its rounds is.</summary>
    public TimeSpan TournamentPeriod { get; init; } = TimeSpan.FromHours(1);

    internal ServerFiles Files { get; }

    /// <summary>What model code finds behind its static names while the server works for nobody in particular.</summary>
    internal SessionState Game { get; }

    /// <summary>What went wrong while it answered, for tests.</summary>
    public ConcurrentQueue<Exception> Errors { get; } = [];

    /// <param name="mark">Tells the connection from the user's others.</param>
    public ClientSession Open(Action<byte[], byte[]> answer, string mark = "") => new(this, answer) { Mark = mark };

    /// <summary>Answers the request once those before it are answered.</summary>
    public void Post(ClientSession session, byte[] request) => Post(() => session.Handle(request));

    public void Post(Action action)
    {
        if (!work.IsAddingCompleted)
            work.Add(action);
    }

    /// <summary>Does it between two requests, and waits for it.</summary>
    public void Do(Action action)
    {
        if (Thread.CurrentThread == thread || isAtWork)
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
            Work(() => !done.IsSet);
        else
            done.Wait();
        if (failure != null)
            throw new InvalidOperationException(failure.Message, failure);
    }

    /// <summary>What a service knows of all users. It is read from its file when it is first asked for; <see cref="Save{T}"/> writes it.</summary>
    public T State<T>() where T : class, new()
    {
        if (!states.TryGetValue(typeof(T), out var state))
            states.Add(typeof(T), state = Files.Read<T>("state-" + typeof(T).Name) ?? new T());
        return (T)state;
    }

    public void Save<T>() where T : class, new() => Files.Write("state-" + typeof(T).Name, State<T>());

    /// <summary>Writes down what has changed. To be called before a client hears of it.</summary>
    internal void Commit()
    {
        try
        {
            Files.Commit();
        }
        catch (IOException error)
        {
            // The changes wait for the next time.
            Note(error);
        }
    }

    /// <summary>Lets so much time pass.</summary>
    public void MoveClock(TimeSpan span) => Do(() => clock.Ahead += span);

    /// <summary>Changes the record of a user who hasn't asked for it himself.</summary>
    public void Act(Account account, Action<Player> change)
    {
        var before = SessionState.Current;
        SessionState.Use(account.Game);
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

    /// <summary>Runs the action on the server's thread, again and again by its clock.</summary>
    public void Every(TimeSpan interval, Action action) => Post(() => timers.Add((interval, clock.UtcNow + interval, action)));

    public void Note(Exception error)
    {
        Errors.Enqueue(error);
        LogService.LogWarning("Server: " + error);
    }

    public void Dispose()
    {
        Post(new Matches(this).EndAll);
        work.CompleteAdding();
        thread?.Join();
        if (world == null)
            return;
        Work(() => !work.IsCompleted);
        world.Dispose();
    }

    /// <summary>Whoever has looked at tomorrow goes on there: until then the server would take all that players do for long over.</summary>
    private void GoOnFrom(DateTime last)
    {
        if (last > clock.UtcNow)
            clock.Ahead += last - clock.UtcNow;
    }

    private void Run()
    {
        SessionState.Use(Game);
        using var content = ServerContent.Open(isAside: false);
        while (!work.IsCompleted)
            Step(TimeSpan.FromMilliseconds(100));
    }

    /// <summary>On the caller's thread, which has a game of its own.</summary>
    private void Work(Func<bool> goesOn)
    {
        var (caller, game) = (World.HasCurrent ? World.Current : null, SessionState.Current);
        World.Use(world);
        SessionState.Use(Game);
        isAtWork = true;
        while (goesOn())
            Step(TimeSpan.Zero);
        isAtWork = false;
        SessionState.Use(game);
        World.Use(caller);
    }

    private void Step(TimeSpan patience)
    {
        if (work.TryTake(out var next, patience))
            Guard(next);
        for (var i = 0; i < timers.Count; i++)
        {
            var (interval, at, action) = timers[i];
            if (at > clock.UtcNow)
                continue;
            timers[i] = (interval, clock.UtcNow + interval, action);
            Guard(action);
        }
    }

    private void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Note(error);
        }
        Commit();
    }

    private sealed class LaterClock(TimeService.IClock? clock) : TimeService.IClock
    {
        public TimeSpan Ahead { get; set; }

        public DateTime UtcNow => (clock?.UtcNow ?? DateTime.UtcNow) + Ahead;
    }
}
