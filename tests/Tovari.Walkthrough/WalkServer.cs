using Tovari.Desktop;
using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>The server of one walk. It forgets everything when the walk ends.</summary>
internal sealed class WalkServer : IDisposable
{
    private readonly OnlineServer server;

    private WalkServer(int players)
    {
        server = new OnlineServer(new GameServer(simulatedPlayers: players));
        Environment.SetEnvironmentVariable(DesktopGame.ServerVariable, $"localhost:{server.Port}");
    }

    public static WalkServer? StartIfWanted(Walk walk)
    {
        if (walk.Steps.FirstOrDefault(static step => step.IsServer) is not { } step)
            return null;
        var words = new StepWords(step.Text);
        words.Expect(Step.Server);
        return new WalkServer((int)words.Number("The number of players"));
    }

    /// <summary>What it couldn't answer. Common errors are refusals, which players may meet.</summary>
    public Exception? TakeError() => server.Game.Errors.TryDequeue(out var error) && error is not VokCommonException ? error : null;

    /// <summary>Does the same to the server's record of the player.</summary>
    public void Change(Action<Player> change)
    {
        var id = Player.Instance!.Id;
        server.Game.Do(() => server.Game.Act(server.Game.Accounts.Find(id)!, change));
    }

    public void MoveClock(TimeSpan span) => server.Game.MoveClock(span);

    public bool IsCut => server.Clock.IsCut;

    public void Cut(TimeSpan span) => server.Clock.Cut(span);

    /// <summary>To be called for each game before its first frame.</summary>
    public void Join() => server.ShareClock();

    public void PassFrame() => server.Step();

    /// <summary>What the server knows otherwise of the player than his game; null when both agree.</summary>
    public string? FindDifference()
    {
        if (Player.Instance is not { } player)
            return "There is no player yet";
        byte[]? record = null;
        server.Game.Do(() => record = server.Game.Accounts.Find(player.Id) is { } account ? RecordComparison.Take(account.Player) : null);
        return record == null
            ? "The server doesn't know the player"
            : RecordComparison.FindDifference(record, RecordComparison.Take(player)) is { } difference ? "The server's record differs in " + difference : null;
    }

    public void Dispose()
    {
        Environment.SetEnvironmentVariable(DesktopGame.ServerVariable, null);
        server.Dispose();
    }
}
