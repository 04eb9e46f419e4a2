namespace Tovari.Content;

/// <summary>Tables, texts, sounds and ready pictures go into the packs as they are.</summary>
public sealed class PlainFileStep : IContentStep
{
    public IEnumerable<ContentJob> Plan(ContentTree tree)
        => tree.Take(".csv", ".txt", ".json", ".bytes", ".png", ".wav", ".ogg").Select(f => new ContentJob(f.Path, f, f.ReadBytes));
}
