/*
 * Runs one of four jobs, chosen by the arguments: building the content, converting packs for a
 * server, converting an icon or drawing a preview. Run matches the command words first and takes
 * three other arguments as the folders of a build. It returns 0 for success, 1 if the content has
 * mistakes and 2 for wrong usage. Mistakes go to the standard output, one per line.
 */
using System.Diagnostics;
using System.Globalization;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The content builder. Mistakes are printed in the format of compiler errors, and make the build fail.</summary>
public static class Program
{
    public static int Main(string[] args) => CommandLine.Run(() => Run(args));

    private static int Run(string[] args)
    {
        // The pattern demands a picture and at least one more argument, so DrawPreview can look at
        // the last one without a test.
        if (args is ["sheet", _, _, ..])
            return DrawPreview(args[1], args[2..]);
        if (args is ["offer", _, _])
        {
            PackPublisher.Write(args[1], args[2]);
            return 0;
        }
        if (args is ["icon", _, _])
        {
            WindowsIcon.Write(args[1], args[2]);
            return 0;
        }
        // The length is tested first, so args[0] isn't read when there are no arguments.
        if (args.Length != 3 || args[0] is "sheet" or "offer" or "icon")
        {
            Console.Error.WriteLine("Usage: Tovari.Content CONTENT-FOLDER PACK-FOLDER CACHE-FOLDER                 builds the changed content");
            Console.Error.WriteLine("       Tovari.Content offer PACK-FOLDER SERVER-FOLDER                         converts the packs for a content server");
            Console.Error.WriteLine("       Tovari.Content icon DRAWING.svg PROGRAM.ico                            converts a drawing to a Windows icon");
            Console.Error.WriteLine("       Tovari.Content sheet PICTURE.png X.building... [PIXELS-PER-UNIT]       draws a preview of buildings, characters, figures or paintings");
            return 2;
        }
        var start = Stopwatch.StartNew();
        // Has to be absolute, because it is the base for the full paths of the mistakes below.
        var content = Path.GetFullPath(args[0]);
        var builder = new ContentBuilder(content, args[1], args[2]);
        // The build runs on another thread so that this one can wake every 15 seconds and report
        // the progress. WaitAny returns -1 when the time is up.
        var build = Task.Run(builder.Build);
        // The first build takes minutes and would otherwise look like a hang.
        while (Task.WaitAny([build], TimeSpan.FromSeconds(15)) < 0)
            Console.WriteLine($"Content: {builder.ProgressPercent} %");
        // WaitAny doesn't throw when the build fails. GetResult does, and with the original
        // exception instead of an AggregateException.
        var mistakes = build.GetAwaiter().GetResult();
        foreach (var mistake in mistakes)
            Console.WriteLine(mistake with { Place = mistake.Place with { File = Path.GetFullPath(mistake.Place.File, content) } });
        if (mistakes.Count == 0)
            Console.WriteLine($"Content: {builder.ExecutedJobCount} jobs executed in {start.Elapsed.TotalSeconds:0.0} s");
        return mistakes.Count == 0 ? 0 : 1;
    }

    private static int DrawPreview(string picture, string[] drawingsAndDensity)
    {
        // The last argument counts as the density if it reads as a number with a decimal point,
        // whatever the system's language. A drawing whose name is just a number can therefore not
        // come last.
        var hasDensity = float.TryParse(drawingsAndDensity[^1], CultureInfo.InvariantCulture, out var density);
        var files = hasDensity ? drawingsAndDensity[..^1] : drawingsAndDensity;
        if (files.Length == 0)
            throw new CommandLineException("Specify at least one drawing");
        if (Array.Find(files, static file => !File.Exists(file)) is { } missing)
            throw new FileNotFoundException("Can't find the file " + missing);
        // A drawing needs other files of the content folder that contains it. Outside such a folder, the search for them would read the whole disk.
        if (Array.Find(files, static file => !IsInContentFolder(file)) is { } outsideFile)
            throw new InvalidDataException(outsideFile + " isn't in a content folder, that is, a folder with the subfolder Masters");
        try
        {
            BuildingPreview.Write(picture, files, hasDensity ? density : 1);
            return 0;
        }
        catch (ContentException error)
        {
            foreach (var mistake in error.Mistakes)
                Console.WriteLine(mistake);
            return 1;
        }
    }

    /// <summary>
    /// Climbs from the file's folder towards the root until a folder has a subfolder Masters. Above
    /// the root, Parent is null, which ends the search without a find.
    /// </summary>
    private static bool IsInContentFolder(string file)
    {
        var folder = new FileInfo(file).Directory;
        while (folder != null && !Directory.Exists(Path.Combine(folder.FullName, "Masters")))
            folder = folder.Parent;
        return folder != null;
    }
}
