/*
 * Takes the SVG files still in the pool and plans one PNG beside each, drawn with default
 * settings, so steps that need these files have to run earlier.
 */
namespace Tovari.Content;

/// <summary>Builds a separate texture from each remaining SVG file.</summary>
public sealed class SvgStep : IContentStep
{
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool) => pool.TakeFiles(".svg").Select(f => new ContentJob(f.PathWithoutExtension + ".png", f, () => Build(f)));

    private static byte[] Build(ContentFile file)
    {
        var picture = SvgDrawing.Draw(file, new AtlasSettings());
        Pixels.SpreadColors(picture.Pixels, picture.Width, picture.Height);
        return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);
    }
}
