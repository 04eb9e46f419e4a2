using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>
/// The other end of <see cref="OtherPlayer"/>: reads numbers of lines with the time when they come, does the steps there, and answers on the output. What
/// concerns the server, which lives in the first player's process, it asks there.
/// </summary>
internal sealed class Follower(Walk walk, WalkClock clock) : IWalkServer
{
    public const string Option = "--follow";

    /// <summary>Begins what isn't output of a step.</summary>
    public const char Mark = '\u0001';

    public const string Done = "done";
    public const string Failed = "failed";
    public const string Compare = "compare";
    public const string Give = "give";
    public const string Passed = "passed";

    /// <summary>The server's clock stands by the first player: a fast battle here mustn't get minutes ahead of it.</summary>
    private const int FramesToNotice = 60;

    private const char LineBreak = '\u0002';

    private static readonly TimeSpan Frame = TimeSpan.FromSeconds(1.0 / 60);

    private readonly StreamReader input = new(Console.OpenStandardInput());
    private readonly LineClock lines = new();
    private Task<string?>? next;

    /// <summary>Of the next step. A line that roams has several.</summary>
    private int position;
    private int frames;

    bool IWalkServer.IsCut => lines.IsCut;

    bool IWalkServer.IsShared => true;

    public static string Unfold(string text) => text.Replace(LineBreak, '\n');

    /// <returns>False once there is nothing left to do, true when the game has to open again.</returns>
    public bool Play(WalkGame game)
    {
        while (Read(game) is { } line)
        {
            var words = line.Split(' ');
            while (walk.Steps[position].Line != int.Parse(words[0]))
                position++;
            var step = walk.Steps[position++];
            // Else it moves his clock as it has moved the first player's.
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

    /// <summary>The line is dead for all, but each game must live through that by itself.</summary>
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

    /// <summary>The game goes on while nothing comes.</summary>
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
                // The next step tells of it.
            }
        }
        var line = next.Result;
        next = null;
        return line;
    }
}
