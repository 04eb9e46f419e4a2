using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Loads assets from downloaded packs. These assets replace those that came with the program, except in the folder LocalData. In a pack, their names
/// begin with "assets/dlc/" and are in lower case. All downloaded assets of a folder must be in the same pack.
/// </summary>
public partial class DLCComponent
{
    private const string DLC_BASE_PATH = Resources2.DLC_PATH;

    private static readonly string DLC_BASE_PATH_LOWER = DLC_BASE_PATH.ToLowerInvariant();

    private static AssetStore Assets => World.Current.Module<AssetStore>();

    /// <summary>The downloaded pack for each folder. Survives a reload of the scene, but is cleared when the content is loaded again.</summary>
    private static PackMap assetsDictionary => World.Current.State<PackMap>();

    /// <summary>
    /// Loads a downloaded or built-in asset. If it is missing, returns null or, if <paramref name="isUseNull"/> is false, throws an exception.
    /// </summary>
    public static T? LoadAsset<T>(string path, bool isUseNull) where T : class
        => LoadAssetBundle<T>(path) ?? Resources2.LoadFromLocal<T>(path, isUseNull);

    /// <summary>Loads an asset from the downloaded pack for its folder. Returns null if there is no such pack or asset.</summary>
    public static T? LoadAssetBundle<T>(string path) where T : class => (T?)LoadAssetBundle(typeof(T), path);

    /// <param name="isUseNull">Has no effect: for a missing asset, <see cref="AssetRequest.Asset"/> always stays null.</param>
    public static AssetRequest LoadAssetAsync<T>(string path, bool isUseNull) where T : class
        => LoadAssetBundleAsync<T>(path) ?? Resources2.LoadFromLocalAsync<T>(path, isUseNull);

    /// <summary>
    /// Loads an asset from the downloaded pack for its folder, at the start of the next frame. The path may lack the extension. Returns null if there
    /// is no such pack or asset.
    /// </summary>
    public static AssetRequest? LoadAssetBundleAsync<T>(string path) where T : class
    {
        if (FindPack(path) is not { } pack)
            return null;
        var fullName = GetFullName(path);
        if (!pack.Names.Contains(fullName))
        {
            if (FindNameWithPrefix(pack, fullName) is not { } longerName)
                return null;
            DebugLog.Log($"Loading Async [{longerName}] instead of [{fullName}], set full qualified path to increase load speed!");
            fullName = longerName;
        }
        return new AssetRequest(() => Assets.LoadFrom<T>(pack, fullName));
    }

    /// <summary>Loads all assets of the pack that contains the folder of the path.</summary>
    public static object[] LoadAllBundle(string path)
        => FindPack(path) is { } pack ? [.. pack.Names.Select(name => Assets.LoadFrom(pack, AssetLoaders.GetAssetType(name), name)!)] : [];

    /// <summary>
    /// Returns whether a variant of a template, for example for another aspect ratio, may be used. Returns false if a downloaded pack contains the
    /// template's folder, but not the variant: the built-in variant may be older than the template.
    /// </summary>
    public static bool CheckExtensionPrefab(string path) => FindPack(path) is not { } pack || pack.Names.Contains(GetFullName(path));

    /// <summary>Closes the downloaded packs and unloads their assets.</summary>
    public static void UnloadAssetsDictionary()
    {
        foreach (var pack in assetsDictionary.Values.Distinct())
            Assets.Close(pack);
        assetsDictionary.Clear();
        Assets.FindNewerAsset = null;
    }

    /// <summary>Returns the key in <see cref="assetsDictionary"/> for the folder of the path.</summary>
    internal static string FixPath(string path) => FileUtils.GetFolderFromPath(path).ToLowerInvariant().Replace('/', '_');

    /// <summary>Registers the pack for its folders, except those that already have a pack. Returns false if the pack is null.</summary>
    private static bool SetAssetsDictionary(AssetPack? bundle, string url)
    {
        if (bundle == null)
        {
            LogService.LogError($"Empty AssetBundle at {url} !");
            return false;
        }
        Assets.AddAdditionalPack(bundle);
        Assets.FindNewerAsset = LoadAssetBundle;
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
            ?? (FileUtils.HasExtension(path) && FindNameWithPrefix(pack, fullName) is { } longer ? Assets.LoadFrom(pack, type, longer) : null);
    }

    /// <summary>
    /// Returns the downloaded pack for the folder of the path. Returns null if there is none, for local data, or if the scene has no DLC component.
    /// </summary>
    private static AssetPack? FindPack(string path)
    {
        var packs = assetsDictionary;
        return packs.Count == 0 || path.Contains(Resources2.LOCAL_DATA_DIR) || GameEnvironment.GetDLCComponent() == null
            ? null
            : packs.GetValueOrDefault(FixPath(path));
    }

    private static string GetFullName(string path) => DLC_BASE_PATH_LOWER + path.ToLowerInvariant();

    private static string? FindNameWithPrefix(AssetPack pack, string namePrefix)
        => pack.Names.FirstOrDefault(name => name.StartsWith(namePrefix, StringComparison.OrdinalIgnoreCase));

    private sealed class PackMap : Dictionary<string, AssetPack>;
}
