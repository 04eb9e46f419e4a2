using System.Collections.Concurrent;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Builds the content that has changed since the last build, and writes one pack for each top-level folder of the assets.</summary>
public sealed class ContentBuilder(string contentFolder, string packFolder, string cacheFolder)
{
    /// <summary>The order matters: most steps remove their sources from the <see cref="SourcePool"/>, so that later steps don't see them.</summary>
    private static readonly IContentStep[] Steps =
    [
        // First, because music takes longest: started last, it would keep one processor busy while all others wait.
        new SoundStep(),
        new MaskStep(),
        new ThumbnailStep(),
        new BuildingStep(),
        new FigureStep(),
        new AtlasStep(),
        new PaintingStep(),
        new CharacterStep(),
        new SvgStep(),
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
    private int slowJobCount;
    private int finishedSlowJobCount;

    /// <summary>Number of successful jobs that had to run, because the cache had no current result.</summary>
    public int ExecutedJobCount { get; private set; }

    /// <summary>Finished share of the pictures and sounds, in percent. All other content takes little time.</summary>
    public int ProgressPercent => 100 * finishedSlowJobCount / Math.Max(slowJobCount, 1);

    /// <summary>Builds the content and returns the mistakes, sorted by file. Packs are only written if there are no mistakes.</summary>
    public IReadOnlyList<ContentMistake> Build()
    {
        var pool = new SourcePool(contentFolder);
        var files = pool.RemainingFiles.ToDictionary(f => f.Path);
        var planned = Steps.SelectMany(step => step.CreateJobs(pool).Select(job => (Step: step, Job: job)).ToArray()).ToArray();
        foreach (var file in pool.RemainingFiles)
            mistakes.Add(new ContentMistake(new SourcePlace(file.Path, 1, 1), "CNT01", $"The builder doesn't support {file.Extension} files. content/README.md lists the supported ones."));
        var jobs = Array.ConvertAll(planned, p => p.Job);
        ReportDuplicateNames(jobs);

        var catalog = new ContentCatalog(jobs);
        var results = new JobCache.Result?[planned.Length];
        slowJobCount = planned.Count(static p => IsSlow(p.Step));
        // Without buffering: slow jobs are next to each other, and one thread would otherwise take several of them together.
        var partitions = Partitioner.Create(Enumerable.Range(0, planned.Length), EnumerablePartitionerOptions.NoBuffering);
        Parallel.ForEach(partitions, i =>
        {
            results[i] = RunJobIfChanged(planned[i].Job, planned[i].Step, catalog, files);
            if (IsSlow(planned[i].Step))
                Interlocked.Increment(ref finishedSlowJobCount);
        });
        if (mistakes.IsEmpty)
        {
            try
            {
                WritePacks(planned.Select((p, i) => (p.Job, results[i]!)));
                cache.DeleteOtherResults(results!);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // For example, because the disk is full. Reported like a mistake, because ./test only shows output in the format of compiler errors.
                mistakes.Add(new ContentMistake(new SourcePlace(Path.GetFullPath(packFolder), 1, 1), "CNT05", $"Can't write the packs: {error.Message}"));
            }
        }
        return [.. mistakes.Distinct().OrderBy(m => m.Place.File, StringComparer.Ordinal).ThenBy(m => (m.Place.Line, m.Place.Column))];
    }

    /// <summary>Returns whether a step builds pictures or sounds. Such steps are in separate assemblies.</summary>
    private static bool IsSlow(IContentStep step) => step.GetType().Assembly != typeof(ContentBuilder).Assembly;

    /// <summary>Reports assets whose names are equal or differ only in case, because the game ignores the case of names.</summary>
    private void ReportDuplicateNames(ContentJob[] jobs)
    {
        foreach (var duplicates in jobs.SelectMany(j => j.Names.Select(n => (Name: n, Source: j.Sources[0].Path)))
            .GroupBy(m => m.Name, m => m.Source, StringComparer.OrdinalIgnoreCase).Where(g => g.Count() > 1))
            mistakes.Add(new ContentMistake(new SourcePlace(duplicates.Last(), 1, 1), "CNT02", $"{duplicates.First()} already produces {duplicates.Key}. Rename one of the two files."));
    }

    /// <summary>Returns the result of a job, from the cache if nothing that the job depends on has changed; null if the job fails.</summary>
    private JobCache.Result? RunJobIfChanged(ContentJob job, IContentStep step, ContentCatalog catalog, IReadOnlyDictionary<string, ContentFile> files)
    {
        var stamp = string.Join('\n', [step.GetType().Name, GetCodeVersion(step), step.Version, .. job.Names, .. job.Sources.Select(f => f.Stamp)]);
        if (step is IChecksAssets)
            stamp += catalog.NamesHash;
        if (cache.Find(job, stamp, files) is { } storedResult)
            return storedResult;
        try
        {
            var output = new ContentOutput(catalog, files);
            job.Build(output);
            lock (cache)
                ExecutedJobCount++;
            return cache.Store(job, stamp, output);
        }
        catch (ContentException error)
        {
            foreach (var mistake in error.Mistakes)
                mistakes.Add(mistake);
        }
        catch (Exception error)
        {
            mistakes.Add(new ContentMistake(new SourcePlace(job.Sources[0].Path, 1, 1), "CNT03", $"{error.GetType().Name} in the content builder: {error.Message}"));
        }
        return null;
    }

    /// <summary>
    /// Returns the version of a step's code. The steps for pictures and sounds are in separate assemblies, so that changes to other steps don't build
    /// all pictures and sounds again. The version of the atlas format is added, because its code is in another assembly.
    /// </summary>
    private static string GetCodeVersion(IContentStep step) => $"{step.GetType().Module.ModuleVersionId} {AtlasFormat.Version}";

    private void WritePacks(IEnumerable<(ContentJob Job, JobCache.Result Result)> results)
    {
        Directory.CreateDirectory(packFolder);
        var currentPacks = new HashSet<string>();
        foreach (var pack in results.GroupBy(r => r.Job.Names[0].Split('/')[0].ToLowerInvariant()))
        {
            var file = Path.Combine(packFolder, pack.Key + ".pack");
            currentPacks.Add(file);
            var stamp = string.Join('\n', pack.Select(r => $"{r.Result.Stamp} {File.GetLastWriteTimeUtc(r.Result.File).Ticks}"));
            var stampFile = Path.Combine(cacheFolder, pack.Key + ".packed");
            if (File.Exists(file) && File.Exists(stampFile) && File.ReadAllText(stampFile) == stamp)
                continue;
            // Deleted first, so that the next build doesn't keep an incomplete pack if this one is interrupted.
            File.Delete(stampFile);
            // Deleted instead of overwritten, because the folders of programs contain hard links to this file. Programs that are running or aren't
            // part of this build keep the old contents.
            File.Delete(file);
            using (var stream = File.Create(file))
                AssetPackWriter.Write(stream, pack.SelectMany(r => r.Result.ReadAssets()));
            File.WriteAllText(stampFile, stamp, Encoding.UTF8);
        }
        foreach (var obsolete in Directory.GetFiles(packFolder, "*.pack").Where(f => !currentPacks.Contains(f)))
            File.Delete(obsolete);
        AssetPackList.Write(packFolder);
    }
}
