namespace Tovari.Content;

/// <summary>Builds a separate texture from each painting outside an atlas.</summary>
public sealed class PaintingStep : IContentStep
{
    /// <summary>Leaves the characters in the pool, because a later step needs them, too.</summary>
    public IEnumerable<ContentJob> Plan(SourcePool tree)
    {
        var shared = tree.Left.Where(Painting.IsShared).ToList();
        tree.Take(static f => f.Folder == Painting.PartsFolder);
        return tree.Take(Painting.Ending).Select(file =>
        {
            List<ContentFile> needs = [.. Painting.Needs(file, shared)];
            return new ContentJob([file.Stem + ".png"], [file, .. needs], output => output.Add(file.Stem + ".png", Build(file, needs)));
        });
    }

    private static byte[] Build(ContentFile file, List<ContentFile> needs)
    {
        var picture = new Painting(file, needs).Draw(new AtlasSettings { Density = 1 });
        Pixels.Bleed(picture.Pixels, picture.Width, picture.Height);
        // Without a palette: skies and hills have too many tones, and dithering would be visible.
        return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);
    }
}
