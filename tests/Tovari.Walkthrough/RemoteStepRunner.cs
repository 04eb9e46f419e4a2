using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>
/// Runs in the process that <see cref="PlayerProcess"/> starts. Reads the line number and the time of each step from the standard input, runs the
/// step, and reports the result on the standard output. Requests to the server use the same streams, because it runs in the first player's process.
/// </summary>
internal sealed class RemoteStepRunner(Walk walk, WalkClock clock) : IWalkServer
{
    public const string Option = "--follow";

    /// <summary>First character of each message to <see cref="PlayerProcess"/>. Lines without it are the output of steps.</summary>
    public const char Mark = '\u0001';

    public const string Done = "done";
    public const string Failed = "failed";
    public const string Compare = "compare";
    public const string Give = "give";
    public const string Passed = "passed";

    /// <summary>
    /// Frames between two reports of this game's time. Without them, a fast battle here could get minutes ahead of the first player's clock,
    /// which the server uses.
    /// </summary>
    private const int FramesToNotice = 60;

    private const char LineBreak = '\u0002';

    private static readonly TimeSpan Frame = TimeSpan.FromSeconds(1.0 / 60);

    private readonly StreamReader input = new(Console.OpenStandardInput());
    private readonly LineClock lines = new();
    private Task<string?>? next;

    /// <summary>Index of the next step. It isn't the line number: a "roam" line consists of several steps.</summary>
    private int position;
    private int frames;

    bool IWalkServer.IsCut => lines.IsCut;

    bool IWalkServer.IsShared => true;

    public static string Unfold(string text) => text.Replace(LineBreak, '\n');

    /// <returns>True if the game has to be opened again, false at the end of the walk.</returns>
    public bool Play(WalkGame game)
    {
        while (Read(game) is { } line)
        {
            var words = line.Split(' ');
            while (walk.Steps[position].Line != int.Parse(words[0]))
                position++;
            var step = walk.Steps[position++];
            // A step for all players, such as "later", moves this clock itself, and the received time already includes that.
            if (!step.ConcernsAll)
                clock.CatchUp(long.Parse(words[1]));
            try
            {
                if (!step.IsRestart)
                    walk.Run(game, [step]);
                Say($"{Done} {clock.Ticks}");
            }
            catch (WalkException error)
            {
                Say($"{Failed} {error.Message.Replace('\n', LineBreak)}");
            }
            if (step.IsRestart)
                return true;
        }
        return false;
    }

    Exception? IWalkServer.TakeError() => null;

    void IWalkServer.Give(Gift gift) => Ask($"{Give} {Player.Instance!.Id} {gift.Line}");

    string? IWalkServer.FindDifference()
        => Player.Instance is not { } player
            ? "There is no player yet"
            : Ask($"{Compare} {player.Id} {Convert.ToBase64String(SerializeUtils.GetByteArray(player))}") is { Length: > 0 } difference ? difference : null;

    /// <summary>Simulates the outage for this game's connection only. The other games do the same for theirs.</summary>
    void IWalkServer.Cut(TimeSpan span) => lines.Cut(span);

    void IWalkServer.Wake(TimeSpan slept, Action wake) => lines.Wake(slept, wake);

    void IWalkServer.Restart(bool isKilled) => throw new StepException("Only player 1 can restart the server");

    void IWalkServer.Join() => lines.Share();

    void IWalkServer.PassFrame()
    {
        lines.Step();
        if (++frames % FramesToNotice == 0)
            Say($"{Passed} {clock.Ticks}");
    }

    private static void Say(string text)
    {
        Console.Out.WriteLine(Mark + text);
        Console.Out.Flush();
    }

    private string? Ask(string question)
    {
        Say(question);
        return Read(null);
    }

    /// <summary>Returns the next line of the input, and runs frames of the game until it arrives.</summary>
    private string? Read(WalkGame? game)
    {
        next ??= Task.Run(input.ReadLine);
        while (!next.Wait(Frame))
        {
            try
            {
                game?.Step();
            }
            catch (StepException)
            {
                // The next step reports the error.
            }
        }
        var line = next.Result;
        next = null;
        return line;
    }
}
