using System.Security.Cryptography;
using System.Text;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Stores downloaded content packs. The name of each file is a hash of the pack's address, version and checksum, so that no text from a server
/// becomes a path, and different versions have different files.
/// </summary>
public static class ContentPackCache
{
    /// <summary>Maximum size of all packs together, in bytes. Must fit into an int, which counts the downloaded bytes.</summary>
    public const long MaxTotalSize = 2073741824;

    private static string Folder => Path.Combine(Storage.CacheFolder, "packs");

    private static bool HasFolder => Storage.CacheFolder.Length > 0 && Directory.Exists(Folder);

    /// <summary>Returns whether the pack is in the cache and has the right size. It may still be damaged.</summary>
    public static bool IsVersionCached(DLCPackJson pack)
        => HasFolder && new FileInfo(GetFilePath(pack)) is { Exists: true, Length: var length } && length == pack.size;

    /// <summary>Deletes the remains of interrupted downloads, and all packs except the given ones.</summary>
    public static void DeleteAllExcept(IEnumerable<DLCPackJson> packs)
    {
        if (Storage.CacheFolder.Length == 0)
            return;
        try
        {
            Directory.CreateDirectory(Folder);
            foreach (var file in Directory.GetFiles(Folder).Except(packs.Select(GetFilePath)))
                File.Delete(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogService.LogWarning($"{Folder}: old content packs can't be deleted: {error.Message}");
        }
    }

    /// <summary>Deletes all packs. Returns false if a file can't be deleted.</summary>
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
            LogService.LogWarning($"{Folder}: the content packs can't be deleted: {error.Message}");
            return false;
        }
    }

    internal static string GetFilePath(DLCPackJson pack)
        => Path.Combine(Folder, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{pack.url} {pack.Version:x32} {pack.crc}"))));
}
