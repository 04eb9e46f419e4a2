using Tovari.Engine;

namespace Tovari;

/// <summary>The content that was downloaded and can be downloaded again.</summary>
public static class ContentPackCache
{
    private static string Folder => Path.Combine(Storage.CacheFolder, "packs");

    /// <summary>False when something of it can't be deleted.</summary>
    public static bool Clear()
    {
        try
        {
            if (Storage.CacheFolder.Length > 0 && Directory.Exists(Folder))
                Directory.Delete(Folder, recursive: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogService.LogWarning($"{Folder} can't be emptied: {error.Message}");
            return false;
        }
    }
}
