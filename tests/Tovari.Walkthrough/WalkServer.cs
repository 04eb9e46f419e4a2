using Tovari.Desktop;
using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>The server of one walk. Its data is deleted when the walk ends.</summary>
internal sealed class WalkServer : IWalkServer, IDisposable
{
    private readonly int players;
    private readonly LineFaults? faults;
    private readonly WalkClock clock;
    private readonly bool isDirect;
    private OnlineServer server;
    private DirectoryInfo? folder;

    /// <summary>
    /// Replaces the network connection if each answer must arrive in the frame after its request; otherwise null. Each game has its own.
    /// </summary>
    private LocalLink? direct;

    private WalkServer(int players, LineFaults? faults, WalkClock clock, bool isDirect, bool remembers, bool isShared)
    {
        IsShared = isShared;
        (this.players, this.faults, this.clock, this.isDirect) = (players, faults, clock, isDirect);
        folder = remembers ? Directory.CreateTempSubdirectory("tovari-server-") : null;
        server = Open(port: 0, null);
    }

    public static WalkServer? StartIfWanted(Walk walk, WalkClock clock)
    {
        if (walk.Steps.FirstOrDefault(static step => step.IsServer) is not { } step)
            return null;
        var words = new StepWords(step.Text);
        words.Expect(Step.Server);
        var players = (int)words.Number("The number of players");
        var (faults, roams) = (FindFaults(walk), walk.Steps.Any(static it => it.IsRoam));
        return new WalkServer(players, faults, clock, isDirect: roams && faults == null,
            remembers: roams || walk.Steps.Any(static it => it.IsServerRestart), isShared: walk.Steps.Any(static it => it.By > 1));
    }

    private static LineFaults? FindFaults(Walk walk)
    {
        if (walk.Steps.FirstOrDefault(static it => it.IsBadLine) is not { } step)
            return null;
        var words = new StepWords(step.Text);
        words.Expect(Step.BadLine);
        return StepKinds.ReadFaults(words);
    }

    /// <summary>Ignores a <see cref="VokCommonException"/>, with which the server refuses a request: that is no fault.</summary>
    public Exception? TakeError() => server.Game.Errors.TryDequeue(out var error) && error is not VokCommonException ? error : null;

    public void Give(Gift gift) => Give(gift, Player.Instance!.Id);

    public void Give(Gift gift, long userId) => server.Game.Do(() => server.Game.Act(server.Game.Accounts.Find(userId)!, gift.Change));

    public bool IsShared { get; }

    public bool AnswersAtOnce => isDirect;

    public bool IsCut => direct?.IsCut ?? server.Clock.IsCut;

    public void Cut(TimeSpan span)
    {
        if (direct == null)
            server.Clock.Cut(span);
        else
            direct.Cut();
    }

    public void Wake(TimeSpan slept, Action wake)
    {
        // A network connection times out automatically.
        if (slept.TotalMilliseconds >= ReliableConnection.PATIENCE)
            direct?.Cut();
        server.Clock.Wake(slept, wake);
    }

    public void Restart(bool isKilled)
    {
        var last = folder!;
        if (isKilled)
        {
            // The new server gets a copy of the current files, so that changes which the old server saves from now on are lost.
            folder = Directory.CreateTempSubdirectory("tovari-server-");
            server.Game.Do(() =>
            {
                foreach (var file in last.EnumerateFiles())
                    file.CopyTo(Path.Combine(folder.FullName, file.Name));
            });
        }
        var port = server.Port;
        server.Dispose();
        if (isKilled)
            last.Delete(recursive: true);
        server = Open(port, server.Clock);
        if (!isDirect)
            return;
        direct?.Cut();
        Join();
    }

    public void Join()
    {
        if (isDirect)
            GameLogicComponent.ServerConnector = direct = new LocalLink(server.Game) { HoldsAnswers = true };
        else
            server.Clock.Share();
    }

    public void PassFrame()
    {
        if (direct == null)
        {
            server.Step();
            return;
        }
        server.Game.Do(ThrowDice);
        direct.WaitForAnswers();
    }

    /// <summary>Sets the seeds of the server's random numbers by the clock, so that a walk can be repeated.</summary>
    private void ThrowDice()
    {
        var seed = clock.Ticks.GetHashCode();
        RandomUtils.RandomNonSync.SetSeed(seed);
        foreach (var account in server.Game.Accounts.All)
            account.Game.RandomNonSync.SetSeed(seed ^ (int)account.Id);
    }

    public string? FindDifference()
        => Player.Instance is { } player ? FindDifference(player.Id, SerializeUtils.GetByteArray(player)) : "There is no player yet";

    /// <param name="played">The player's record in his game, serialized.</param>
    public string? FindDifference(long userId, byte[] played)
    {
        byte[]? record = null;
        server.Game.Do(() =>
        {
            if (server.Game.Accounts.Find(userId) is { } account)
                record = SerializeUtils.GetByteArray(account.Player);
        });
        return record == null
            ? "The server has no record of the player"
            : RecordComparison.FindDifference(record, played) is { } difference ? "The server's record differs in " + difference : null;
    }

    public void Dispose()
    {
        Environment.SetEnvironmentVariable(DesktopGame.ServerVariable, null);
        server.Dispose();
        folder?.Delete(recursive: true);
    }

    private OnlineServer Open(int port, LineClock? lines)
    {
        // Without a separate thread if possible: on a busy machine, switching threads in each frame takes most of the time. But other players
        // connect over the network, which needs the thread.
        var game = new GameServer(folder?.FullName, players, clock: clock, hasThread: !isDirect || IsShared);
        var opened = new OnlineServer(game, port, faults, lines);
        Environment.SetEnvironmentVariable(DesktopGame.ServerVariable, $"localhost:{opened.Port}");
        return opened;
    }
}
