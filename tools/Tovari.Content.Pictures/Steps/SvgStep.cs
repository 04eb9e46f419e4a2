namespace Tovari.Content;

/// <summary>Builds a separate texture from each SVG file outside an atlas.</summary>
public sealed class SvgStep : IContentStep
{
    public IEnumerable<ContentJob> Plan(SourcePool tree) => tree.Take(".svg").Select(f => new ContentJob(f.Stem + ".png", f, () => Build(f)));

    private static byte[] Build(ContentFile file)
    {
        var picture = SvgDrawing.Draw(file, new AtlasSettings());
        Pixels.Bleed(picture.Pixels, picture.Width, picture.Height);
        return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);
    }
}
