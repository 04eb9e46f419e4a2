using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The way to all content by its path: first to what was downloaded, then to what came with the program.</summary>
public static class Resources2
{
    /// <summary>Paths with it lead only to what came with the program, which is all there is before a download.</summary>
    public const string LOCAL_DATA_DIR = GameEnvironment.LocalDataPath;

    public const string DLC_PATH = "Assets/DLC/";

    public static readonly char[] SLASHES = ['/', '\\'];

    private static AssetStore Assets => World.Current.Module<AssetStore>();

    public static T? Load<T>(string path, bool allowNull) where T : class => DLCComponent.LoadAsset<T>(path, allowNull);

    /// <summary>Looks only into what came with the program.</summary>
    public static T? LoadFromLocal<T>(string path, bool allowNull) where T : class
        => Assets.Load<T>(path, allowNull: true) ?? (allowNull ? null : throw new FileNotFoundException("リソースロード失敗: " + path));

    /// <summary>A missing asset is null in the answer.</summary>
    public static AssetRequest LoadAsync<T>(string path, bool allowNull) where T : class => DLCComponent.LoadAssetAsync<T>(path, allowNull);

    /// <inheritdoc cref="LoadAsync{T}"/>
    public static AssetRequest LoadFromLocalAsync<T>(string path, bool allowNull) where T : class
        => new(() => LoadFromLocal<T>(path, allowNull: true));

    /// <summary>Gives one load of the asset back.</summary>
    public static void Release(object asset) => Assets.Release(asset);

    public static bool IsLocalDataPath(string path) => path.StartsWith(LOCAL_DATA_DIR, StringComparison.Ordinal);

    /// <summary>A picture that lies in the content as plain bytes, stretched to the wanted size. It belongs to the caller.</summary>
    /// <param name="permitNull">Changes nothing: a missing picture is always an error.</param>
    public static Texture LoadImage(string path, int width, int height, bool mipmap, bool permitNull)
    {
        var file = Load<TextAsset>(path + ".bytes", allowNull: false)!;
        Release(file);
        return EncodedPicture.Decode(file.Name, file.Bytes, width, height, mipmap);
    }

    /// <summary>Nothing to do: templates come with shaders that fit the machine.</summary>
    public static void ResetShader(Template template)
    {
    }

    public static Template? LoadPrefab(string path, bool allowNull) => Load<Template>(FileUtils.AddExtension(path, ".prefab"), allowNull);

    /// <summary>Whether there may be such a variant of a template.</summary>
    public static bool CheckExtensionPrefab(string path) => DLCComponent.CheckExtensionPrefab(FileUtils.AddExtension(path, ".prefab"));

    public static SceneObject LoadAndInstantiatePrefab(string path) => Instantiate(path, LoadPrefab(path, allowNull: false)!, Instantiate2);

    /// <summary>Makes an object at the place of its parent.</summary>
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

    /// <summary>Replaces all texts of the interface.</summary>
    /// <param name="isLocal">By those that came with the program.</param>
    internal static void LoadTexts(bool isLocal)
    {
        // What came with the program is a pack like those that are downloaded, so one table serves for both.
        var asset = isLocal ? Load<TextAsset>(GameEnvironment.LocalDataPath + GameEnvironment.UI_STRINGS_PATH, allowNull: true) : null;
        asset ??= Load<TextAsset>(GameEnvironment.UI_STRINGS_PATH, allowNull: false)!;
        UIStrings.Load(GameEnvironment.UI_STRINGS_PATH, asset.Text);
        Release(asset);
    }

    /// <summary>Names the object as its template's file.</summary>
    public static SceneObject InstantiateWithOriginalName(string path, bool local)
    {
        var it = local ? InstantiateFromLocal(path) : LoadAndInstantiatePrefab(path);
        it.Name = GetObjectName(path);
        return it;
    }

    /// <summary>The object that is made from a template is called as its file.</summary>
    internal static string GetObjectName(string templatePath)
        => templatePath.Contains('/') ? FileUtils.RemoveExtension(templatePath[(templatePath.LastIndexOf('/') + 1)..]) : templatePath;

    /// <summary>An error tells which template couldn't be used.</summary>
    private static SceneObject Instantiate(string path, Template template, Func<Template, SceneObject> make)
    {
        try
        {
            return make(template);
        }
        catch (Exception error)
        {
            throw new InvalidOperationException("インスタンス化失敗: " + path, error);
        }
    }
}
