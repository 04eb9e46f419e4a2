using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Packs tables, texts, sounds and pictures unchanged. Checks that the game can decode sounds and pictures.</summary>
public sealed class PlainFileStep : IContentStep
{
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
        => pool.TakeFiles(".csv", ".txt", ".json", ".bytes", ".png", ".wav", ".ogg").Select(f => new ContentJob(f.Path, f, () => Read(f)));

    private static byte[] Read(ContentFile file)
    {
        var bytes = file.ReadBytes();
        try
        {
            if (file.Extension == ".png")
                Pictures.Decode(file.NameWithoutExtension, bytes).Dispose();
            else if (file.Extension is ".wav" or ".ogg")
                AudioDecoder.Decode(bytes);
            return bytes;
        }
        // Catches all exceptions, because each decoder throws different types.
        catch (Exception error)
        {
            throw new ContentException(new SourcePlace(file.Path, 1, 1), "CNT04", $"The file is damaged: {error.Message}");
        }
    }
}
