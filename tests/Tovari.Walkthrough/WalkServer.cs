using Tovari.Desktop;
using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>The server of one walk. It forgets everything when the walk ends.</summary>
internal sealed class WalkServer : IWalkServer, IDisposable
{
    private readonly OnlineServer server;

    private WalkServer(int players, LineFaults faults, WalkClock clock)
    {
        server = new OnlineServer(new GameServer(simulatedPlayers: players, clock: clock), faults: faults);
        Environment.SetEnvironmentVariable(DesktopGame.ServerVariable, $"localhost:{server.Port}");
    }

    public static WalkServer? StartIfWanted(Walk walk, WalkClock clock)
    {
        if (walk.Steps.FirstOrDefault(static step => step.IsServer) is not { } step)
            return null;
        var words = new StepWords(step.Text);
        words.Expect(Step.Server);
        var players = (int)words.Number("The number of players");
        var line = new StepWords(walk.Steps.FirstOrDefault(static step => step.IsBadLine)?.Text ?? $"{Step.BadLine} 0 0");
        line.Expect(Step.BadLine);
        return new WalkServer(players, StepKinds.ReadFaults(line), clock);
    }

    /// <summary>Common errors are refusals, which players may meet.</summary>
    public Exception? TakeError() => server.Game.Errors.TryDequeue(out var error) && error is not VokCommonException ? error : null;

    public void Give(Gift gift) => Give(gift, Player.Instance!.Id);

    public void Give(Gift gift, long userId) => server.Game.Do(() => server.Game.Act(server.Game.Accounts.Find(userId)!, gift.Change));

    public bool IsCut => server.Clock.IsCut;

    public void Cut(TimeSpan span) => server.Clock.Cut(span);

    public void Join() => server.Clock.Share();

    public void PassFrame() => server.Step();

    public string? FindDifference()
        => Player.Instance is { } player ? FindDifference(player.Id, SerializeUtils.GetByteArray(player)) : "There is no player yet";

    /// <param name="played">The record as the player's game has it.</param>
    public string? FindDifference(long userId, byte[] played)
    {
        byte[]? record = null;
        server.Game.Do(() =>
        {
            if (server.Game.Accounts.Find(userId) is not { } account)
                return;
            record = RecordComparison.Take(account.Player);
            // Another player's clock may lie seconds behind, and mines would have grown less there.
            played = RecordComparison.Take(SerializeUtils.GetObject<Player>(played)!);
        });
        return record == null
            ? "The server doesn't know the player"
            : RecordComparison.FindDifference(record, played) is { } difference ? "The server's record differs in " + difference : null;
    }

    public void Dispose()
    {
        Environment.SetEnvironmentVariable(DesktopGame.ServerVariable, null);
        server.Dispose();
    }
}
