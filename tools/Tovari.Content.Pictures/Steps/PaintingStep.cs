namespace Tovari.Content;

/// <summary>Builds a separate texture from each painting outside an atlas.</summary>
public sealed class PaintingStep : IContentStep
{
    /// <summary>Leaves the characters in the pool, because a later step needs them, too.</summary>
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var shared = pool.RemainingFiles.Where(Painting.IsShared).ToList();
        // Removes the parts, because SvgStep would otherwise build a texture from each of them.
        pool.TakeFiles(static f => f.Folder == Painting.PartsFolder);
        return pool.TakeFiles(Painting.FileExtension).Select(file =>
        {
            List<ContentFile> dependencies = [.. Painting.FindDependencies(file, shared)];
            return new ContentJob([file.PathWithoutExtension + ".png"], [file, .. dependencies], output => output.Add(file.PathWithoutExtension + ".png", Build(file, dependencies)));
        });
    }

    private static byte[] Build(ContentFile file, List<ContentFile> dependencies)
    {
        var picture = new Painting(file, dependencies).Draw(new AtlasSettings { Density = 1 });
        Pixels.SpreadColors(picture.Pixels, picture.Width, picture.Height);
        // Without a palette: skies and hills have too many tones, and dithering would be visible.
        return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);
    }
}
