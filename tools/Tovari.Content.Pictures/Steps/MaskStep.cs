namespace Tovari.Content;

/// <summary>
/// The game shows pictures of cards, generals and units through a mask of their name. Ours have their own alpha, so that
/// a plain white mask serves where none lies beside the picture.
/// </summary>
public sealed class MaskStep : IContentStep
{
    private const string Ending = "_mask";
    private const int Side = 4;

    private static readonly string[] MaskedEndings = ["_main", "_thumb", "_SpriteData"];

    /// <summary>Looks at the sources without taking them.</summary>
    public IEnumerable<ContentJob> Plan(ContentTree tree)
    {
        var drawn = tree.Left.Select(f => f.Stem).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var file in tree.Left)
        {
            var picture = file.Folder.EndsWith(AtlasStep.FolderEnding, StringComparison.Ordinal) ? file.Folder[..^AtlasStep.FolderEnding.Length] : file.Stem;
            if (MaskedEndings.FirstOrDefault(e => picture.EndsWith(e, StringComparison.OrdinalIgnoreCase)) is not { } ending)
                continue;
            // A card has two such pictures and one mask.
            var mask = picture[..^ending.Length] + Ending;
            if (drawn.Add(mask))
                yield return new ContentJob(mask + ".png", file, Build);
        }
    }

    internal static byte[] Build()
    {
        var white = new byte[Side * Side * 4];
        Array.Fill(white, byte.MaxValue);
        return Pixels.ToPng(white, Side, Side);
    }
}
