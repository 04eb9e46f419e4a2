using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The way to all content by its path.</summary>
public static partial class Resources2
{
    private static AssetStore Assets => World.Current.Module<AssetStore>();

    public static T? Load<T>(string path, bool allowNull) where T : class => LoadFromLocal<T>(path, allowNull);

    /// <summary>Looks only into what came with the program, which is all there is before a download.</summary>
    public static T? LoadFromLocal<T>(string path, bool allowNull) where T : class
        => Assets.Load<T>(path, allowNull: true) ?? (allowNull ? null : throw new FileNotFoundException("リソースロード失敗: " + path));

    /// <summary>Gives one load of the asset back.</summary>
    public static void Release(object asset) => Assets.Release(asset);

    public static Template? LoadPrefab(string path, bool allowNull) => Load<Template>(path, allowNull);

    /// <summary>Whether there may be such a variant of a template.</summary>
    public static bool CheckExtensionPrefab(string path) => true;

    public static SceneObject LoadAndInstantiatePrefab(string path) => Instantiate2(LoadPrefab(path, allowNull: false)!);

    /// <summary>Makes an object at the place of its parent.</summary>
    public static SceneObject LoadAndInstantiatePrefab(string path, Transform parent) => Instantiate2(LoadPrefab(path, allowNull: false)!, parent);

    public static SceneObject LoadAndInstantiatePrefab(string path, Vector3 worldPosition, Transform parent)
        => Instantiate2(LoadPrefab(path, allowNull: false)!, worldPosition, parent);

    public static SceneObject LoadAndInstantiatePrefab(string path, Vector3 worldPosition, Quaternion worldRotation, Transform parent)
        => Instantiate2(LoadPrefab(path, allowNull: false)!, worldPosition, worldRotation, parent);

    public static SceneObject Instantiate2(Template template) => Scene.Instantiate(template);

    public static SceneObject Instantiate2(Template template, Transform parent)
        => Scene.Instantiate(template, parent.Position, parent.Rotation, parent);

    public static SceneObject Instantiate2(Template template, Vector3 worldPosition, Transform parent)
        => Scene.Instantiate(template, worldPosition, parent.Rotation, parent);

    public static SceneObject Instantiate2(Template template, Vector3 worldPosition, Quaternion worldRotation, Transform parent)
        => Scene.Instantiate(template, worldPosition, worldRotation, parent);

    public static SceneObject InstantiateFromLocal(string path) => Scene.Instantiate(LoadFromLocal<Template>(path, allowNull: false)!);

    /// <summary>Names the object as its template's file.</summary>
    public static SceneObject InstantiateWithOriginalName(string path, bool local)
    {
        var it = local ? InstantiateFromLocal(path) : LoadAndInstantiatePrefab(path);
        it.Name = UIUtils.GetObjectNameFromTemplateName(path);
        return it;
    }
}
