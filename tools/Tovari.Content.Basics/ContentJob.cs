namespace Tovari.Content;

/// <summary>A piece of work that is done again only after one of its sources changed.</summary>
/// <param name="Names">The assets it makes, known beforehand so that templates can be checked against them.</param>
/// <param name="Build">May run on any thread. A mistake in a source is thrown as a ContentException.</param>
public sealed record ContentJob(IReadOnlyList<string> Names, IReadOnlyList<ContentFile> Sources, Action<ContentOutput> Build)
{
    public ContentJob(string name, ContentFile source, Func<byte[]> build) : this([name], [source], output => output.Add(name, build()))
    {
    }

    /// <summary>Things inside the assets that paths can name: the sprites of an atlas as "atlas:sprite".</summary>
    public IReadOnlyList<string> Inner { get; init; } = [];
}
