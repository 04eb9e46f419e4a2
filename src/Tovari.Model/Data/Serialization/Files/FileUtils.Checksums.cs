using System.Security.Cryptography;

namespace Tovari;

public static partial class FileUtils
{
    // Each byte of the MD5 hash is XORed with MaskByte and with a mask that begins with FirstMask and grows by MaskStep. These values must never
    // change, because the checksums of all existing files were made with them. Checksums detect damage, not manipulation.
    private const byte MaskByte = 0xA7;
    private const byte FirstMask = 0x3D;
    private const byte MaskStep = 0x1B;

    public static byte[] GetChecksum(byte[] data) => EncryptMD5(MD5.HashData(data));

    public static string ToHexString(byte[] data) => Convert.ToHexStringLower(data);

    public static bool SaveWithMD5(string filename, MemoryStream ms, bool cacheFolder = false) => SaveWithMD5(filename, ms.ToArray(), []);

    /// <param name="end">Written after the data and not included in the checksum.</param>
    private static bool SaveWithMD5(string filename, byte[] data, byte[] end)
    {
        var checksumFilename = GetChecksumFilename(filename);
        FinishInterruptedSave(filename);
        // The new checksum is written to disk before the data are replaced. So after a crash at any point, one of the two checksums matches
        // the data.
        if (!WriteTemporaryFile(checksumFilename, GetChecksum(data)) || !WriteTemporaryFile(filename, data, end) || !ReplaceWithTemporaryFile(filename) || !ReplaceWithTemporaryFile(checksumFilename))
            return false;
        LogService.LogOnClient("Successfully saved " + filename);
        return true;
    }

    public static bool LoadWithMD5(string filename, bool cacheFolder, out MemoryStream? ms)
    {
        FinishInterruptedSave(filename);
        return LoadAndVerify(filename, GetChecksumFilename(filename), Load, out ms);
    }

    private delegate bool Loader(string filename, out byte[] data);

    private static bool LoadAndVerify(string filename, string checksumFilename, Loader load, out MemoryStream? ms)
    {
        ms = null;
        if (!load(filename, out var data))
        {
            LogService.LogWarning("Error opening main data file for " + filename);
            return false;
        }
        if (!load(checksumFilename, out var stored))
        {
            LogService.LogWarning("Error opening md5 file for " + filename);
            return false;
        }
        var checksum = GetChecksum(data);
        if (!stored.AsSpan().SequenceEqual(checksum))
        {
            var problem = stored.Length == checksum.Length ? "MD5 mismatch" : "MD5 size mismatch";
            LogService.LogWarning($"{problem} for {filename}: {Convert.ToBase64String(stored)} - {Convert.ToBase64String(checksum)}");
            return false;
        }
        LogService.LogOnClient($"Successfully loaded {filename} with MD5 {Convert.ToBase64String(stored)}");
        ms = new MemoryStream(data);
        return true;
    }

    /// <summary>Finishes a save that was interrupted after the data were replaced. The new checksum still has its temporary name then.</summary>
    private static void FinishInterruptedSave(string filename)
    {
        var checksumFilename = GetChecksumFilename(filename);
        if (Exists(checksumFilename + TemporarySuffix)
            && Exists(filename)
            && Load(checksumFilename + TemporarySuffix, out var stored)
            && Load(filename, out var data)
            && stored.AsSpan().SequenceEqual(GetChecksum(data)))
            ReplaceWithTemporaryFile(checksumFilename);
    }

    private static string GetChecksumFilename(string filename) => filename[..filename.LastIndexOf('.')] + ".hed";

    private static byte[] EncryptMD5(byte[] digest)
    {
        var mask = FirstMask;
        for (var i = 0; i < digest.Length; i++)
        {
            digest[i] ^= (byte)(MaskByte ^ mask);
            mask += MaskStep;
        }
        return digest;
    }
}
