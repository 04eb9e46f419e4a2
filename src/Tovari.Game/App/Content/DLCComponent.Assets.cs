using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Assets of downloaded packs, which stand in for those that came with the program. Inside a pack they lie under
/// "assets/dlc/" in lower case, and all of a folder lies in one pack.
/// </summary>
public partial class DLCComponent
{
    private const string DLC_BASE_PATH = Resources2.DLC_PATH;

    private static readonly string DLC_BASE_PATH_LOWER = DLC_BASE_PATH.ToLowerInvariant();

    private static AssetStore Assets => World.Current.Module<AssetStore>();

    /// <summary>The pack of each folder. It outlives the scene; the next start makes it anew.</summary>
    private static PackMap assetsDictionary => World.Current.State<PackMap>();

    /// <summary>Downloaded or built in. Without either it is null when that is allowed, else an exception.</summary>
    public static T? LoadAsset<T>(string path, bool isUseNull) where T : class
        => LoadAssetBundle<T>(path) ?? Resources2.LoadFromLocal<T>(path, isUseNull);

    /// <summary>Null for what no pack holds.</summary>
    public static T? LoadAssetBundle<T>(string path) where T : class => (T?)LoadAssetBundle(typeof(T), path);

    public static AssetRequest LoadAssetAsync<T>(string path, bool isUseNull) where T : class
        => LoadAssetBundleAsync<T>(path) ?? Resources2.LoadFromLocalAsync<T>(path, isUseNull);

    /// <summary>Null for what no pack holds.</summary>
    public static AssetRequest? LoadAssetBundleAsync<T>(string path) where T : class
    {
        if (FindPack(path) is not { } pack)
            return null;
        var fullName = GetFullName(path);
        if (!pack.Names.Contains(fullName))
        {
            if (FindLongerName(pack, fullName) is not { } longer)
                return null;
            DebugLog.Log($"Loading Async [{longer}] instead of [{fullName}], set full qualified path to increase load speed!");
            fullName = longer;
        }
        return new AssetRequest(() => Assets.LoadFrom<T>(pack, fullName));
    }

    /// <summary>Loads everything that lies in one pack with the path.</summary>
    public static object[] LoadAllBundle(string path)
        => FindPack(path) is { } pack ? [.. pack.Names.Select(name => Assets.LoadFrom(pack, AssetLoaders.GetTypeOf(name), name)!)] : [];

    /// <summary>Whether there may be such a variant of a template: an old one mustn't hide a new plain template.</summary>
    public static bool CheckExtensionPrefab(string path) => FindPack(path) is not { } pack || pack.Names.Contains(GetFullName(path));

    /// <summary>Closes all downloaded packs with everything that was loaded from them.</summary>
    public static void UnloadAssetsDictionary()
    {
        foreach (var pack in assetsDictionary.Values.Distinct())
            Assets.Close(pack);
        assetsDictionary.Clear();
        Assets.Newer = null;
    }

    /// <summary>The folder of a path as the packs' key.</summary>
    internal static string FixPath(string path) => FileUtils.GetFolderFromPath(path).ToLowerInvariant().Replace('/', '_');

    /// <summary>Takes over the pack and its folders; false when it can't be used.</summary>
    private static bool SetAssetsDictionary(AssetPack? bundle, string url)
    {
        if (bundle == null)
        {
            LogService.LogError($"Empty AssetBundle at {url} !");
            return false;
        }
        Assets.OpenAside(bundle);
        Assets.Newer = LoadAssetBundle;
        foreach (var folder in FileUtils.GetUniqueFolderSet([.. bundle.Names.Select(static name => name.ToLowerInvariant())], DLC_BASE_PATH_LOWER))
        {
            var key = folder.Replace('/', '_');
            if (!assetsDictionary.TryAdd(key, bundle))
                LogService.LogWarning($"Probably tried to add multiple bundles for the same path [{key}]! Not supported. Bundles [{bundle.Name}], [{assetsDictionary[key].Name}]");
        }
        return true;
    }

    private static object? LoadAssetBundle(Type type, string path)
    {
        if (FindPack(path) is not { } pack)
            return null;
        var fullName = GetFullName(path);
        return Assets.LoadFrom(pack, type, fullName)
            ?? (FileUtils.HasExtension(path) && FindLongerName(pack, fullName) is { } longer ? Assets.LoadFrom(pack, type, longer) : null);
    }

    /// <summary>The scene's own downloader says that the packs fit the program; before it there is only what is built in.</summary>
    private static AssetPack? FindPack(string path)
    {
        var packs = assetsDictionary;
        return packs.Count == 0 || path.Contains(Resources2.LOCAL_DATA_DIR) || GameEnvironment.GetDLCComponent() == null
            ? null
            : packs.GetValueOrDefault(FixPath(path));
    }

    private static string GetFullName(string path) => DLC_BASE_PATH_LOWER + path.ToLowerInvariant();

    private static string? FindLongerName(AssetPack pack, string fullName)
        => pack.Names.FirstOrDefault(name => name.StartsWith(fullName, StringComparison.OrdinalIgnoreCase));

    private sealed class PackMap : Dictionary<string, AssetPack>;
}
