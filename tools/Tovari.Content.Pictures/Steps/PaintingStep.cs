namespace Tovari.Content;

/// <summary>A painting outside an atlas becomes a texture of its own.</summary>
public sealed class PaintingStep : IContentStep
{
    /// <summary>Looks at people without taking them.</summary>
    public IEnumerable<ContentJob> Plan(ContentTree tree)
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
        // Skies and hills have more tones than a palette, and would fill with specks.
        return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);
    }
}
