using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The way to all content: downloaded packs first, then what came with the program.</summary>
public static partial class Resources2
{
    private static AssetStore Assets => World.Current.Module<AssetStore>();

    public static T? Load<T>(string path, bool allowNull) where T : class
        => Assets.Load<T>(path, allowNull: true) ?? (allowNull ? null : throw new FileNotFoundException("リソースロード失敗: " + path));

    /// <summary>Gives one load of the asset back.</summary>
    public static void Release(object asset) => Assets.Release(asset);

    public static Template? LoadPrefab(string path, bool allowNull) => Load<Template>(path, allowNull);

    /// <summary>Whether there may be such a variant of a template.</summary>
    public static bool CheckExtensionPrefab(string path) => true;

    public static SceneObject LoadAndInstantiatePrefab(string path) => Scene.Instantiate(LoadPrefab(path, allowNull: false)!);

    /// <summary>Makes an object at the place of its parent.</summary>
    public static SceneObject LoadAndInstantiatePrefab(string path, Transform parent) => Instantiate2(LoadPrefab(path, allowNull: false)!, parent);

    public static SceneObject LoadAndInstantiatePrefab(string path, Vector3 worldPosition, Transform parent)
        => Scene.Instantiate(LoadPrefab(path, allowNull: false)!, worldPosition, parent.Rotation, parent);

    public static SceneObject Instantiate2(Template template) => Scene.Instantiate(template);

    public static SceneObject Instantiate2(Template template, Transform parent)
        => Scene.Instantiate(template, parent.Position, parent.Rotation, parent);
}
