using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Checks the groups and snapshots of mixers, and packs the files unchanged.</summary>
public sealed class MixStep : IContentStep
{
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool) => pool.TakeFiles(".mixer").Select(f => new ContentJob(f.Path, f, () =>
    {
        AudioMix.Parse(f.ReadText(), f.Path);
        return f.ReadBytes();
    }));
}
