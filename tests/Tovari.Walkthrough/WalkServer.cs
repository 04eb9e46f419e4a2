using Tovari.Desktop;
using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>The server of one walk, which is a file of steps that play the game. Its data is deleted when the walk ends.</summary>
internal sealed class WalkServer : IWalkServer, IDisposable
{
    private readonly int simulatedPlayerCount;
    private readonly ConnectionFaults? faults;
    private readonly WalkClock clock;
    private readonly bool usesLocalConnector;
    private OnlineServer server;
    private DirectoryInfo? dataFolder;

    /// <summary>
    /// Connects the game to the server without a network; null if the game uses the network. Each new game gets a new connector.
    /// </summary>
    private LocalServerConnector? localConnector;

    private WalkServer(int simulatedPlayerCount, ConnectionFaults? faults, WalkClock clock, bool usesLocalConnector, bool savesData, bool isShared)
    {
        IsShared = isShared;
        (this.simulatedPlayerCount, this.faults, this.clock, this.usesLocalConnector) = (simulatedPlayerCount, faults, clock, usesLocalConnector);
        dataFolder = savesData ? Directory.CreateTempSubdirectory("tovari-server-") : null;
        server = StartServer(port: 0, null);
    }

    public static WalkServer? StartIfNeeded(Walk walk, WalkClock clock)
    {
        if (walk.Steps.FirstOrDefault(static step => step.StartsServer) is not { } step)
            return null;
        var words = new StepWords(step.Text);
        words.Expect(Step.ServerWord);
        var simulatedPlayerCount = (int)words.ReadNumber("The number of players");
        var (faults, roams) = (ParseConnectionFaults(walk), walk.Steps.Any(static it => it.IsRoam));
        // Random play uses the local connector if possible, so that its steps can be repeated, and needs saved data, because it may restart the
        // server.
        return new WalkServer(simulatedPlayerCount, faults, clock, usesLocalConnector: roams && faults == null,
            savesData: roams || walk.Steps.Any(static it => it.IsServerRestart), isShared: walk.Steps.Any(static it => it.PlayerNumber > 1));
    }

    private static ConnectionFaults? ParseConnectionFaults(Walk walk)
    {
        if (walk.Steps.FirstOrDefault(static it => it.SimulatesBadConnection) is not { } step)
            return null;
        var words = new StepWords(step.Text);
        words.Expect(Step.BadConnectionWord);
        return StepKinds.ParseConnectionFaults(words);
    }

    /// <summary>
    /// Removes and returns the oldest error. Returns null for a <see cref="VokCommonException"/>, with which the server refuses a request: that is no
    /// fault.
    /// </summary>
    public Exception? TakeError() => server.GameServer.Errors.TryDequeue(out var error) && error is not VokCommonException ? error : null;

    public void AddGift(Gift gift) => AddGift(gift, Player.Instance!.Id);

    public void AddGift(Gift gift, long userId) => server.GameServer.RunOnServer(() => server.GameServer.ChangePlayer(server.GameServer.Accounts.Find(userId)!, gift.Apply));

    public bool IsShared { get; }

    public bool AnswersBeforeNextFrame => usesLocalConnector;

    public bool IsDisconnected => localConnector?.IsDisconnected ?? server.Clock.IsDisconnected;

    /// <param name="duration">Ignored for a local connection: the game can open a new one immediately.</param>
    public void Disconnect(TimeSpan duration)
    {
        if (localConnector == null)
            server.Clock.Disconnect(duration);
        else
            localConnector.Disconnect();
    }

    public void WakeClient(TimeSpan sleepDuration, Action wake)
    {
        // Unlike a network connection, the local one doesn't time out automatically.
        if (sleepDuration.TotalMilliseconds >= ReliableConnection.TIMEOUT)
            localConnector?.Disconnect();
        server.Clock.WakeAfterSleep(sleepDuration, wake);
    }

    public void Restart(bool isKilled)
    {
        var last = dataFolder!;
        if (isKilled)
        {
            // The new server gets a copy of the current files, so that changes that the old server saves from now on are lost.
            dataFolder = Directory.CreateTempSubdirectory("tovari-server-");
            server.GameServer.RunOnServer(() =>
            {
                foreach (var file in last.EnumerateFiles())
                    file.CopyTo(Path.Combine(dataFolder.FullName, file.Name));
            });
        }
        var port = server.Port;
        server.Dispose();
        if (isKilled)
            last.Delete(recursive: true);
        server = StartServer(port, server.Clock);
        if (!usesLocalConnector)
            return;
        localConnector?.Disconnect();
        SetServerConnector();
    }

    public void SetServerConnector()
    {
        if (usesLocalConnector)
            GameLogicComponent.ServerConnector = localConnector = new LocalServerConnector(server.GameServer) { DelaysAnswers = true };
        else
            server.Clock.SetServerConnector();
    }

    public void RunFrame()
    {
        if (localConnector == null)
        {
            // Only advances a simulated cut of the connection: the server runs on its own thread.
            server.Step();
            return;
        }
        server.GameServer.RunOnServer(SeedRandomNumbers);
        localConnector.WaitForAnswers();
    }

    /// <summary>Seeds the server's random numbers with the walk's own time, which is the same in each run, so that a walk can be repeated.</summary>
    private void SeedRandomNumbers()
    {
        var seed = clock.ElapsedTicks.GetHashCode();
        RandomUtils.RandomNonSync.SetSeed(seed);
        foreach (var account in server.GameServer.Accounts.All)
            account.ModelSession.RandomNonSync.SetSeed(seed ^ (int)account.Id);
    }

    public string? FindRecordDifference()
        => Player.Instance is { } player ? FindRecordDifference(player.Id, SerializeUtils.GetByteArray(player)) : "There is no player yet";

    /// <param name="gameRecord">The player's record in his game, serialized.</param>
    public string? FindRecordDifference(long userId, byte[] gameRecord)
    {
        byte[]? record = null;
        server.GameServer.RunOnServer(() =>
        {
            if (server.GameServer.Accounts.Find(userId) is { } account)
                record = SerializeUtils.GetByteArray(account.Player);
        });
        return record == null
            ? "The server has no record of the player"
            : RecordComparison.FindDifference(record, gameRecord) is { } difference ? "The game's record differs from the server's in " + difference : null;
    }

    public void Dispose()
    {
        Environment.SetEnvironmentVariable(DesktopGame.ServerVariable, null);
        server.Dispose();
        dataFolder?.Delete(recursive: true);
    }

    private OnlineServer StartServer(int port, ConnectionClock? connectionClock)
    {
        // Without a separate thread if possible, because switching threads in each frame is slow on a busy machine. But network connections, such as
        // those of other players, need the thread.
        var game = new GameServer(dataFolder?.FullName, simulatedPlayerCount, clock: clock, hasThread: !usesLocalConnector || IsShared);
        var opened = new OnlineServer(game, port, faults, connectionClock);
        Environment.SetEnvironmentVariable(DesktopGame.ServerVariable, $"localhost:{opened.Port}");
        return opened;
    }
}
