namespace Tovari.Content;

/// <summary>An SVG file outside an atlas becomes a texture of its own.</summary>
public sealed class PictureStep : IContentStep
{
    public IEnumerable<ContentJob> Plan(ContentTree tree) => tree.Take(".svg").Select(f => new ContentJob(f.Stem + ".png", f, () => Build(f)));

    private static byte[] Build(ContentFile file)
    {
        var picture = SvgDrawing.Draw(file, new AtlasSettings());
        Pixels.Bleed(picture.Pixels, picture.Width, picture.Height);
        return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);
    }
}
