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

    /// <summary>Said every minute, with the step that is being done: who watches sees whether the walk gets further.</summary>
    public const string At = "\u0001at ";

    private static readonly TimeSpan Round = TimeSpan.FromMinutes(1);

    public void Serve()
    {
        using var screen = VirtualScreen.StartWhereNeeded();
        using var data = new TemporaryData();
        while (Console.In.ReadLine() is { } file && Play(file, isWatched: screen == null, data))
        {
            data.Clear();
            Console.Out.WriteLine(Done);
            Console.Out.Flush();
        }
    }

    private bool Play(string file, bool isWatched, TemporaryData data)
    {
        // Several play at once, and two walks may call a picture alike.
        var folder = Path.Combine(pictures, Path.GetFileNameWithoutExtension(file));
        return Program.Try(() =>
        {
            var walk = Walk.Read(file);
            using var pulse = new System.Threading.Timer(_ => Console.Out.WriteLine(At + walk.Place), null, Round, Round);
            ShortestWay.Play(walk, folder, isWatched, data);
        });
    }
}
