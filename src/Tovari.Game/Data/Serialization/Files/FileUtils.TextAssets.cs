using Tovari.Engine;

namespace Tovari;

public static partial class FileUtils
{
    /// <summary>Where text assets come from; tests may replace it.</summary>
    internal static Func<string, TextAsset> TextAssetSource { get; set; } = LoadAndRelease;

    /// <summary>Like <see cref="LoadWithMD5(string, bool, out MemoryStream?)"/>, of an asset and one with "_hed" added to its name.</summary>
    public static bool LoadWithMD5ForTextAssets(string filename, out MemoryStream? ms)
        => LoadChecked(filename, filename + "_hed", LoadFramed, out ms);

    public static bool LoadTextMasterBytes(string filename, out byte[]? data, bool silent = false)
    {
        data = TryLoadTextAsset(filename, silent)?.Bytes;
        return data != null;
    }

    public static bool LoadTextMaster(string filename, out string? text)
    {
        text = TryLoadTextAsset(filename, silent: false)?.Text;
        return text != null;
    }

    /// <summary>Assets can't be written by the game.</summary>
    public static bool SaveForTextAssetsBytes(string filename, byte[] data) => false;

    private static TextAsset? TryLoadTextAsset(string filename, bool silent)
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

    private static bool LoadFramed(string filename, out byte[] data)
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

    private static TextAsset LoadAndRelease(string path)
    {
        var asset = Resources2.Load<TextAsset>(path, allowNull: false)!;
        // A text is read once; the content loader needn't keep it.
        Resources2.Release(asset);
        return asset;
    }
}
