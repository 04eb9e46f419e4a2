using System.Collections.Concurrent;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Builds what changed since the last time and packs it: one pack for each folder at the top.</summary>
public sealed class ContentBuilder(string contentFolder, string packFolder, string cacheFolder)
{
    /// <summary>Each step takes its sources before the next one looks.</summary>
    private static readonly IContentStep[] Steps =
    [
        // Music takes longest: begun last, it would keep one processor busy while all others wait.
        new SoundStep(),
        new MaskStep(),
        new ThumbnailStep(),
        new BuildingStep(),
        new FigureStep(),
        new AtlasStep(),
        new PaintingStep(),
        new CharacterStep(),
        new PictureStep(),
        new MastersStep(),
        new GuideStep(),
        new ScriptStep(),
        new SceneStep(),
        new AnimatorStep(),
        new TemplateStep(),
        new SettingsStep(),
        new MaterialStep(),
        new MixStep(),
        new FontStep(),
        new PlainFileStep(),
    ];

    private readonly JobCache cache = new(cacheFolder);
    private readonly ConcurrentBag<ContentMistake> mistakes = [];

    /// <summary>How many jobs had to be done.</summary>
    public int Built { get; private set; }

    /// <summary>The mistakes found, in the order of their files. With any, the packs stay as they were.</summary>
    public IReadOnlyList<ContentMistake> Build()
    {
        var tree = new ContentTree(contentFolder);
        var files = tree.Left.ToDictionary(f => f.Path);
        var planned = Steps.SelectMany(step => step.Plan(tree).Select(job => (Step: step, Job: job)).ToArray()).ToArray();
        foreach (var file in tree.Left)
            mistakes.Add(new ContentMistake(new SourcePlace(file.Path, 1, 1), "CNT01", $"No step builds files that end in {file.Ending}"));
        var jobs = Array.ConvertAll(planned, p => p.Job);
        CheckNames(jobs);

        var catalog = new ContentCatalog(jobs);
        var results = new JobCache.Result?[planned.Length];
        // One at a time: some take a thousand times as long as others, and lie side by side.
        var each = Partitioner.Create(Enumerable.Range(0, planned.Length), EnumerablePartitionerOptions.NoBuffering);
        Parallel.ForEach(each, i => results[i] = Do(planned[i].Job, planned[i].Step, catalog, files));
        if (mistakes.IsEmpty)
        {
            WritePacks(planned.Select((p, i) => (p.Job, results[i]!)));
            cache.KeepOnly(results!);
        }
        return [.. mistakes.Distinct().OrderBy(m => m.Place.File, StringComparer.Ordinal).ThenBy(m => (m.Place.Line, m.Place.Column))];
    }

    /// <summary>Names are found whatever their case, so two that differ in it alone would hide each other.</summary>
    private void CheckNames(ContentJob[] jobs)
    {
        foreach (var makers in jobs.SelectMany(j => j.Names.Select(n => (Name: n, Source: j.Sources[0].Path)))
            .GroupBy(m => m.Name, m => m.Source, StringComparer.OrdinalIgnoreCase).Where(g => g.Count() > 1))
            mistakes.Add(new ContentMistake(new SourcePlace(makers.Last(), 1, 1), "CNT02", $"{makers.First()} makes {makers.Key} already"));
    }

    private JobCache.Result? Do(ContentJob job, IContentStep step, ContentCatalog catalog, IReadOnlyDictionary<string, ContentFile> files)
    {
        var stamp = string.Join('\n', [step.GetType().Name, CodeOf(step), step.Version, .. job.Names, .. job.Sources.Select(f => f.Stamp)]);
        if (step is IChecksAssets)
            stamp += catalog.Stamp;
        if (cache.Find(job, stamp, files) is { } known)
            return known;
        try
        {
            var output = new ContentOutput(catalog, files);
            job.Build(output);
            lock (cache)
                Built++;
            return cache.Store(job, stamp, output);
        }
        catch (ContentException error)
        {
            foreach (var mistake in error.Mistakes)
                mistakes.Add(mistake);
        }
        catch (Exception error)
        {
            mistakes.Add(new ContentMistake(new SourcePlace(job.Sources[0].Path, 1, 1), "CNT03", $"{error.GetType().Name}: {error.Message}"));
        }
        return null;
    }

    /// <summary>Pictures and sounds are modules of their own, so that they stay while other code changes.</summary>
    private static string CodeOf(IContentStep step) => $"{step.GetType().Module.ModuleVersionId} {AtlasFormat.Version}";

    private void WritePacks(IEnumerable<(ContentJob Job, JobCache.Result Result)> results)
    {
        Directory.CreateDirectory(packFolder);
        var written = new HashSet<string>();
        foreach (var pack in results.GroupBy(r => r.Job.Names[0].Split('/')[0].ToLowerInvariant()))
        {
            var file = Path.Combine(packFolder, pack.Key + ".pack");
            written.Add(file);
            var stamp = string.Join('\n', pack.Select(r => $"{r.Result.Stamp} {File.GetLastWriteTimeUtc(r.Result.File).Ticks}"));
            var stampFile = Path.Combine(cacheFolder, pack.Key + ".packed");
            if (File.Exists(file) && File.Exists(stampFile) && File.ReadAllText(stampFile) == stamp)
                continue;
            // A build that is stopped here must not take the half-written pack for a finished one.
            File.Delete(stampFile);
            // Programs have links to it. Those that run, or aren't built with this one, keep what they had.
            File.Delete(file);
            using (var stream = File.Create(file))
                AssetPackWriter.Write(stream, pack.SelectMany(r => r.Result.ReadAssets()));
            File.WriteAllText(stampFile, stamp, Encoding.UTF8);
        }
        foreach (var old in Directory.GetFiles(packFolder, "*.pack").Where(f => !written.Contains(f)))
            File.Delete(old);
        AssetPackList.Write(packFolder);
    }
}
