using System.Text;

namespace Tovari;

public static partial class FileUtils
{
    /// <summary>Returns the bytes of a text asset. Set by the program; tests may replace it.</summary>
    public static Func<string, byte[]> TextAssetSource { get; set; } = static path => throw new FileNotFoundException(path);

    /// <summary>
    /// Like <see cref="LoadWithMD5(string, bool, out MemoryStream?)"/>, but for assets. The name of the checksum file ends with "_hed".
    /// </summary>
    public static bool LoadWithMD5ForTextAssets(string filename, out MemoryStream? ms)
        => LoadAndVerify(filename, filename + "_hed", LoadTextAssetData, out ms);

    public static bool LoadTextMasterBytes(string filename, out byte[]? data, bool silent = false)
    {
        data = TryLoadTextAsset(filename, silent);
        return data != null;
    }

    public static bool LoadTextMaster(string filename, out string? text)
    {
        text = TryLoadTextAsset(filename, silent: false) is { } bytes ? DecodeUtf8(bytes) : null;
        return text != null;
    }

    /// <summary>Always returns false, because the game can't write assets.</summary>
    public static bool SaveForTextAssetsBytes(string filename, byte[] data) => false;

    private static byte[]? TryLoadTextAsset(string filename, bool silent)
    {
        try
        {
            return TextAssetSource(filename);
        }
        catch (Exception error)
        {
            if (!silent)
                LogService.LogWarning($"Couldn't load text file [{filename}]: {error.Message}");
            return null;
        }
    }

    private static bool LoadTextAssetData(string filename, out byte[] data)
    {
        data = [];
        if (!LoadTextMasterBytes(filename, out var bytes))
            return false;
        try
        {
            data = ReadData(new MemoryStream(bytes!));
            return true;
        }
        catch (Exception error)
        {
            LogService.LogWarning($"Couldn't load text file [{filename}]: {error.Message}");
            return false;
        }
    }

    /// <summary>Decodes UTF-8, with or without a byte-order mark.</summary>
    internal static string DecodeUtf8(byte[] bytes)
        => Encoding.UTF8.GetString(bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? bytes.AsSpan(3) : bytes);
}
