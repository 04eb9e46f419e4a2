using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Loads content by its path: from a downloaded pack, or from the built-in content if no pack contains it.</summary>
public static class Resources2
{
    /// <summary>
    /// Folder of the content that must be available before any download. Paths that contain this folder are only loaded from the built-in content.
    /// </summary>
    public const string LOCAL_DATA_DIR = GameEnvironment.LocalDataPath;

    public const string DLC_PATH = "Assets/DLC/";

    public static readonly char[] SLASHES = ['/', '\\'];

    private static AssetStore Assets => World.Current.Module<AssetStore>();

    public static T? Load<T>(string path, bool allowNull) where T : class => DLCComponent.LoadAsset<T>(path, allowNull);

    /// <summary>Loads only from the built-in content.</summary>
    public static T? LoadFromLocal<T>(string path, bool allowNull) where T : class
        => Assets.Load<T>(path, allowNull: true) ?? (allowNull ? null : throw new FileNotFoundException("リソースロード失敗: " + path));

    /// <summary>
    /// Loads an asset at the start of the next frame. For a missing asset, <see cref="AssetRequest.Asset"/> stays null, even if
    /// <paramref name="allowNull"/> is false.
    /// </summary>
    public static AssetRequest LoadAsync<T>(string path, bool allowNull) where T : class => DLCComponent.LoadAssetAsync<T>(path, allowNull);

    /// <inheritdoc cref="LoadAsync{T}"/>
    public static AssetRequest LoadFromLocalAsync<T>(string path, bool allowNull) where T : class
        => new(() => LoadFromLocal<T>(path, allowNull: true));

    /// <summary>Releases one reference to the asset. Each load adds one.</summary>
    public static void Release(object asset) => Assets.Release(asset);

    public static bool IsLocalDataPath(string path) => path.StartsWith(LOCAL_DATA_DIR, StringComparison.Ordinal);

    /// <summary>
    /// Loads an encoded picture, such as a PNG, from a .bytes file, and scales it to the given size. Each call creates a new texture, which the
    /// caller can destroy.
    /// </summary>
    /// <param name="permitNull">Ignored: a missing picture is always an error.</param>
    public static Texture LoadImage(string path, int width, int height, bool mipmap, bool permitNull)
    {
        var file = Load<TextAsset>(path + ".bytes", allowNull: false)!;
        Release(file);
        return TextureDecoder.Decode(file.Name, file.Bytes, width, height, mipmap);
    }

    /// <summary>Does nothing, because the graphics device compiles each shader when it is first used.</summary>
    public static void ResetShader(Template template)
    {
    }

    public static Template? LoadPrefab(string path, bool allowNull) => Load<Template>(FileUtils.AddExtension(path, ".prefab"), allowNull);

    /// <inheritdoc cref="DLCComponent.CheckExtensionPrefab"/>
    public static bool CheckExtensionPrefab(string path) => DLCComponent.CheckExtensionPrefab(FileUtils.AddExtension(path, ".prefab"));

    public static SceneObject LoadAndInstantiatePrefab(string path) => Instantiate(path, LoadPrefab(path, allowNull: false)!, Instantiate2);

    /// <summary>Creates an object as a child of the parent, with the parent's position and rotation.</summary>
    public static SceneObject LoadAndInstantiatePrefab(string path, Transform parent)
        => Instantiate(path, LoadPrefab(path, allowNull: false)!, template => Instantiate2(template, parent));

    public static SceneObject LoadAndInstantiatePrefab(string path, Vector3 worldPosition, Transform parent)
        => Instantiate(path, LoadPrefab(path, allowNull: false)!, template => Instantiate2(template, worldPosition, parent));

    public static SceneObject LoadAndInstantiatePrefab(string path, Vector3 worldPosition, Quaternion worldRotation, Transform parent)
        => Instantiate(path, LoadPrefab(path, allowNull: false)!, template => Instantiate2(template, worldPosition, worldRotation, parent));

    public static SceneObject Instantiate2(Template template) => Scene.Instantiate(template);

    public static SceneObject Instantiate2(Template template, Transform parent)
        => Scene.Instantiate(template, parent.Position, parent.Rotation, parent);

    public static SceneObject Instantiate2(Template template, Vector3 worldPosition, Transform parent)
        => Scene.Instantiate(template, worldPosition, parent.Rotation, parent);

    public static SceneObject Instantiate2(Template template, Vector3 worldPosition, Quaternion worldRotation, Transform parent)
        => Scene.Instantiate(template, worldPosition, worldRotation, parent);

    public static SceneObject InstantiateFromLocal(string path) => Instantiate(path, LoadFromLocal<Template>(path, allowNull: false)!, Instantiate2);

    /// <summary>Replaces the texts of <see cref="UIStrings"/>.</summary>
    /// <param name="isLocal">Whether to prefer the table of texts in the local data, if there is one.</param>
    internal static void LoadTexts(bool isLocal)
    {
        var asset = isLocal ? Load<TextAsset>(GameEnvironment.LocalDataPath + GameEnvironment.UI_STRINGS_PATH, allowNull: true) : null;
        asset ??= Load<TextAsset>(GameEnvironment.UI_STRINGS_PATH, allowNull: false)!;
        UIStrings.Load(GameEnvironment.UI_STRINGS_PATH, asset.Text);
        Release(asset);
    }

    /// <summary>Creates an object that is named after its template's file.</summary>
    public static SceneObject InstantiateWithOriginalName(string path, bool local)
    {
        var instance = local ? InstantiateFromLocal(path) : LoadAndInstantiatePrefab(path);
        instance.Name = GetObjectName(path);
        return instance;
    }

    /// <summary>Returns the name for objects that are created from a template: the name of its file, without folder and extension.</summary>
    internal static string GetObjectName(string templatePath)
        => templatePath.Contains('/') ? FileUtils.RemoveExtension(templatePath[(templatePath.LastIndexOf('/') + 1)..]) : templatePath;

    /// <summary>Creates an object. Adds the path of the template to exceptions.</summary>
    private static SceneObject Instantiate(string path, Template template, Func<Template, SceneObject> instantiate)
    {
        try
        {
            return instantiate(template);
        }
        catch (Exception error)
        {
            throw new InvalidOperationException("インスタンス化失敗: " + path, error);
        }
    }
}
