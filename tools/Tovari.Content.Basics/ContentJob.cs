namespace Tovari.Content;

/// <summary>A build job. Its result is cached until anything that it depends on changes, such as the code or a source.</summary>
/// <param name="Names">
/// The produced assets to which sources can refer, or any unique name if the job only checks sources. Known before the job runs, to check the names
/// in templates.
/// </param>
/// <param name="Build">Produces the assets, on any thread. Throws a ContentException for mistakes in a source.</param>
public sealed record ContentJob(IReadOnlyList<string> Names, IReadOnlyList<ContentFile> Sources, Action<ContentOutput> Build)
{
    public ContentJob(string name, ContentFile source, Func<byte[]> build) : this([name], [source], output => output.Add(name, build()))
    {
    }

    /// <summary>The names of objects inside the assets, such as "atlas:sprite" for a sprite of an atlas.</summary>
    public IReadOnlyList<string> SubAssetNames { get; init; } = [];
}
