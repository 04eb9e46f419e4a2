using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A mixer's groups and snapshots are checked and go into the packs as they are.</summary>
public sealed class MixStep : IContentStep
{
    public IEnumerable<ContentJob> Plan(ContentTree tree) => tree.Take(".mixer").Select(f => new ContentJob(f.Path, f, () =>
    {
        AudioMix.Parse(f.ReadText(), f.Path);
        return f.ReadBytes();
    }));
}
