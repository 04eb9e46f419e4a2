using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>
/// Runs in the process that <see cref="PlayerProcess"/> starts. Reads the line number and the time of each step from the standard input, runs the
/// step, and reports the result on the standard output. Gifts and comparisons with the server's data use the same streams, because the server runs in
/// the first player's process.
/// </summary>
internal sealed class RemoteStepRunner(Walk walk, WalkClock clock) : IWalkServer
{
    /// <summary>Command-line option of the process, followed by whether somebody watches the window.</summary>
    public const string Option = "--follow";

    /// <summary>First character of each message to <see cref="PlayerProcess"/>. Lines without it are the output of steps.</summary>
    public const char MessagePrefix = '\u0001';

    public const string DoneMessage = "done";
    public const string FailedMessage = "failed";
    public const string CompareRequest = "compare";
    public const string GiftRequest = "give";
    public const string TimeReport = "passed";

    /// <summary>
    /// Frames between two reports of this game's time. Without the reports, this game could get minutes ahead of the first player's clock, which the
    /// server uses.
    /// </summary>
    private const int FramesPerTimeReport = 60;

    /// <summary>Replaces the line breaks in an error message, because each message to <see cref="PlayerProcess"/> is one line.</summary>
    private const char EscapedLineBreak = '\u0002';

    private static readonly TimeSpan FrameDuration = TimeSpan.FromSeconds(1.0 / 60);

    private readonly StreamReader input = new(Console.OpenStandardInput());
    private readonly ConnectionClock connectionClock = new();
    private Task<string?>? pendingLine;

    /// <summary>Index of the next step. The line number isn't enough, because a "roam" line consists of several steps.</summary>
    private int nextStepIndex;
    private int frames;

    bool IWalkServer.IsDisconnected => connectionClock.IsDisconnected;

    bool IWalkServer.IsShared => true;

    public static string RestoreLineBreaks(string text) => text.Replace(EscapedLineBreak, '\n');

    /// <returns>True if the game has to be opened again, false at the end of the walk.</returns>
    public bool RunSteps(WalkGame game)
    {
        while (ReadLine(game) is { } line)
        {
            var words = line.Split(' ');
            while (walk.Steps[nextStepIndex].Line != int.Parse(words[0]))
                nextStepIndex++;
            var step = walk.Steps[nextStepIndex++];
            // The step "later" advances this clock itself. The received time already includes the skipped hours, so they would count twice.
            if (!step.AffectsAllPlayers)
                clock.CatchUpTo(long.Parse(words[1]));
            try
            {
                if (!step.IsRestart)
                    walk.Run(game, [step]);
                WriteMessage($"{DoneMessage} {clock.ElapsedTicks}");
            }
            catch (WalkException error)
            {
                WriteMessage($"{FailedMessage} {error.Message.Replace('\n', EscapedLineBreak)}");
            }
            if (step.IsRestart)
                return true;
        }
        return false;
    }

    /// <summary>Always returns null: the first player's process runs the server and reports its errors.</summary>
    Exception? IWalkServer.TakeError() => null;

    void IWalkServer.AddGift(Gift gift) => SendRequest($"{GiftRequest} {Player.Instance!.Id} {gift.StepText}");

    string? IWalkServer.FindRecordDifference()
        => Player.Instance is not { } player
            ? "There is no player yet"
            : SendRequest($"{CompareRequest} {player.Id} {Convert.ToBase64String(SerializeUtils.GetByteArray(player))}") is { Length: > 0 } difference ? difference : null;

    /// <summary>Only speeds up the clock for this game's timeouts. The server in the first player's process cuts the connections.</summary>
    void IWalkServer.Disconnect(TimeSpan duration) => connectionClock.Disconnect(duration);

    void IWalkServer.WakeClient(TimeSpan sleepDuration, Action wake) => connectionClock.WakeAfterSleep(sleepDuration, wake);

    void IWalkServer.Restart(bool isKilled) => throw new StepException("Only player 1 can restart the server");

    void IWalkServer.SetServerConnector() => connectionClock.SetServerConnector();

    void IWalkServer.RunFrame()
    {
        connectionClock.Step();
        if (++frames % FramesPerTimeReport == 0)
            WriteMessage($"{TimeReport} {clock.ElapsedTicks}");
    }

    private static void WriteMessage(string text)
    {
        Console.Out.WriteLine(MessagePrefix + text);
        Console.Out.Flush();
    }

    private string? SendRequest(string request)
    {
        WriteMessage(request);
        return ReadLine(null);
    }

    /// <summary>
    /// Returns the next line of the input; null at its end. Runs frames of the game until the line arrives, unless the game is null.
    /// </summary>
    private string? ReadLine(WalkGame? game)
    {
        pendingLine ??= Task.Run(input.ReadLine);
        while (!pendingLine.Wait(FrameDuration))
        {
            try
            {
                game?.RunFrame();
            }
            catch (StepException)
            {
                // After a logged error, each further frame throws again, so the next step reports it.
            }
        }
        var line = pendingLine.Result;
        pendingLine = null;
        return line;
    }
}
