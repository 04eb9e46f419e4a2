using System.Security.Cryptography;
using System.Text;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The content that was downloaded and can be downloaded again. A file's name is a digest of what tells its pack from all
/// others: no text of a server becomes a path, and a new version never meets the old one.
/// </summary>
public static class ContentPackCache
{
    /// <summary>The bytes that all packs together may take.</summary>
    public const long MaxLength = 2073741824;

    private static string Folder => Path.Combine(Storage.CacheFolder, "packs");

    private static bool HasFolder => Storage.CacheFolder.Length > 0 && Directory.Exists(Folder);

    /// <summary>Whether the pack needn't be fetched. It may still turn out to be damaged.</summary>
    public static bool IsVersionCached(DLCPackJson pack)
        => HasFolder && new FileInfo(GetFile(pack)) is { Exists: true, Length: var length } && length == pack.size;

    /// <summary>Deletes packs that are out of date, and what is left of downloads that never ended.</summary>
    public static void KeepOnly(IEnumerable<DLCPackJson> packs)
    {
        if (Storage.CacheFolder.Length == 0)
            return;
        try
        {
            Directory.CreateDirectory(Folder);
            foreach (var file in Directory.GetFiles(Folder).Except(packs.Select(GetFile)))
                File.Delete(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogService.LogWarning($"{Folder} can't be tidied: {error.Message}");
        }
    }

    /// <summary>False when something of it can't be deleted.</summary>
    public static bool Clear()
    {
        try
        {
            if (HasFolder)
                Directory.Delete(Folder, recursive: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogService.LogWarning($"{Folder} can't be emptied: {error.Message}");
            return false;
        }
    }

    internal static string GetFile(DLCPackJson pack)
        => Path.Combine(Folder, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{pack.url} {pack.Version:x32} {pack.crc}"))));
}
