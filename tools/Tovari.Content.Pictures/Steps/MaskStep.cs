namespace Tovari.Content;

/// <summary>
/// Writes a white mask for each source picture of a card, general or unit that has none. White is enough, because these pictures already have an
/// alpha channel.
/// </summary>
public sealed class MaskStep : IContentStep
{
    private const string MaskSuffix = "_mask";
    private const int SideLength = 4;

    private static readonly string[] MaskedSuffixes = ["_main", "_thumb", "_SpriteData"];

    /// <summary>Leaves the sources in the pool, because later steps need them, too.</summary>
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var drawn = pool.RemainingFiles.Select(f => f.PathWithoutExtension).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var file in pool.RemainingFiles)
        {
            var picture = file.Folder.EndsWith(AtlasStep.FolderExtension, StringComparison.Ordinal) ? file.Folder[..^AtlasStep.FolderExtension.Length] : file.PathWithoutExtension;
            if (MaskedSuffixes.FirstOrDefault(e => picture.EndsWith(e, StringComparison.OrdinalIgnoreCase)) is not { } ending)
                continue;
            // The large and the small picture of a card share a mask.
            var mask = picture[..^ending.Length] + MaskSuffix;
            if (drawn.Add(mask))
                yield return new ContentJob(mask + ".png", file, Build);
        }
    }

    internal static byte[] Build()
    {
        var white = new byte[SideLength * SideLength * 4];
        Array.Fill(white, byte.MaxValue);
        return Pixels.ToPng(white, SideLength, SideLength);
    }
}
