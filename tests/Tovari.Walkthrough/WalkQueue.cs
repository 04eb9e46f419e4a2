namespace Tovari.Walkthrough;

/// <summary>
/// Reads the paths of walks (files of steps that play the game) from the standard input and plays them one after another, so that many walks need
/// only one start of the program. Stops at the end of the input, or after the first failed walk, because the failure may affect the next ones.
/// </summary>
internal sealed class WalkQueue(string pictureFolder)
{
    public const string Option = "--queue";

    /// <summary>The line after the output of each successful walk. The control character distinguishes it from that output.</summary>
    public const string SuccessMark = "\u0001done";

    /// <summary>Start of a line that names the current step. Written every minute, so that the caller can detect a walk that hangs.</summary>
    public const string ProgressMark = "\u0001at ";

    private static readonly TimeSpan ReportInterval = TimeSpan.FromMinutes(1);

    public void PlayAll()
    {
        using var screen = VirtualScreen.StartIfNeeded();
        using var data = new TemporaryData();
        while (Console.In.ReadLine() is { } file && Play(file, isWatched: screen == null, data))
        {
            data.Clear();
            Console.Out.WriteLine(SuccessMark);
            Console.Out.Flush();
        }
    }

    private bool Play(string file, bool isWatched, TemporaryData data)
    {
        // A folder for each walk, because pictures of different walks may have the same names.
        var folder = Path.Combine(pictureFolder, Path.GetFileNameWithoutExtension(file));
        return Program.Try(() =>
        {
            var walk = Walk.Read(file);
            using var progressTimer = new System.Threading.Timer(_ => Console.Out.WriteLine(ProgressMark + walk.Progress), null, ReportInterval, ReportInterval);
            StepReducer.Play(walk, folder, isWatched, data);
        });
    }
}
