namespace Tovari.Walkthrough;

/// <summary>
/// Plays the walks whose files the input names, one after another, each like a new player: who has many of them pays once
/// for the start of the program. It ends with its input, or with the first walk that fails, which can leave anything behind.
/// </summary>
internal sealed class WalkQueue(string pictures)
{
    public const string Option = "--queue";

    /// <summary>Said when a walk has ended well. Everything before it is the walk's own output.</summary>
    public const string Done = "\u0001done";

    /// <summary>Said every minute in which frames passed, as a slow disk leaves a walk as little work as if it hung.</summary>
    public const string GoesOn = "\u0001goes on";

    private static readonly TimeSpan Round = TimeSpan.FromMinutes(1);

    public void Serve()
    {
        using var screen = VirtualScreen.StartWhereNeeded();
        using var data = new TemporaryData();
        while (Console.In.ReadLine() is { } file && Play(file, isWatched: screen == null))
        {
            data.Clear();
            Console.Out.WriteLine(Done);
            Console.Out.Flush();
        }
    }

    private bool Play(string file, bool isWatched)
    {
        // Several play at once, and two walks may call a picture alike.
        var folder = Path.Combine(pictures, Path.GetFileNameWithoutExtension(file));
        var (clock, last) = (new WalkClock(), 0L);
        using var pulse = new System.Threading.Timer(_ =>
        {
            if (clock.Ticks != last)
                Console.Out.WriteLine(GoesOn);
            last = clock.Ticks;
        }, null, Round, Round);
        return Program.Try(() => Program.Run(Walk.Read(file), folder, isWatched, clock));
    }
}
