using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Contains an instance of a shared control, which <see cref="Load"/> replaces with a new one. Buttons in the control use the object of this
/// component as their root object.
/// </summary>
public class VKUITemplateLoaderComponent : UniqueMonoBehaviour
{
    public const string VKUI_ELEMENTS_PATH = "UI/Prefabs/VKUIBase/";

    /// <summary>The current instance of the control.</summary>
    [TemplateField] private SceneObject? vkuiRoot;

    public TemplateType templateType;

    public enum TemplateType
    {
        Button,
    }

    /// <summary>
    /// Returns the names of the object and its ancestors, separated by slashes and beginning with the topmost one, followed by the given path.
    /// </summary>
    public static string GetFullName(SceneObject sceneObject, string path)
    {
        var name = path.Length > 0 ? sceneObject.Name + "/" + path : sceneObject.Name;
        return sceneObject.Transform.Parent == null ? name : GetFullName(sceneObject.Transform.Parent.SceneObject, name);
    }

    /// <param name="reset">Whether the new instance looks like the template instead of the old instance.</param>
    public void Load(bool reset)
    {
        var template = Resources2.LoadPrefab(VKUI_ELEMENTS_PATH + "DynamicImageButton", allowNull: false)!;
        var (oldInstance, newInstance) = (vkuiRoot.Exists() ? vkuiRoot : null, Scene.Instantiate(template, Transform));
        newInstance.Transform.SetParent(Transform, Parenting.Reset);
        foreach (var button in newInstance.GetComponentsInChildren<VKUIButtonComponent>())
            button.rootObject = SceneObject;
        if (oldInstance != null)
        {
            // Keeps the name, because CopyProperties compares the paths of the objects.
            newInstance.Name = oldInstance.Name;
            if (!reset)
                CopyAppearance(newInstance, oldInstance);
            Scene.Destroy(oldInstance);
        }
        vkuiRoot = newInstance;
    }

    /// <summary>Calls the action with each new component and the old component whose object has the same path. Paths must be unique.</summary>
    public static void CopyProperties<T>(SceneObject newObject, SceneObject oldObject, Action<T, T> action) where T : Component
    {
        var copies = new Dictionary<string, int>();
        var newComponents = newObject.GetComponentsInChildren<T>();
        foreach (var oldInstance in oldObject.GetComponentsInChildren<T>())
        {
            var name = GetFullName(oldInstance.SceneObject, "");
            foreach (var match in newComponents.Where(it => GetFullName(it.SceneObject, "") == name))
            {
                action(match, oldInstance);
                copies[name] = copies.GetValueOrDefault(name) + 1;
            }
        }
        foreach (var (name, count) in copies)
        {
            if (count > 1)
                throw new InvalidOperationException("同名のオブジェクトがあったので正しくプロパティを引き継げなかった: " + name);
        }
    }

    private static void CopyAppearance(SceneObject newInstance, SceneObject oldInstance)
    {
        CopyProperties<BoxCollider>(newInstance, oldInstance, static (to, from) => (to.Center, to.Size) = (from.Center, from.Size));
        CopyProperties<SpriteWidget>(newInstance, oldInstance, static (to, from) =>
        {
            (to.Atlas, to.SpriteName, to.Depth) = (from.Atlas, from.SpriteName, from.Depth);
            to.MakePixelPerfect();
        });
        CopyProperties<Label>(newInstance, oldInstance, static (to, from) =>
            (to.OutlineColor, to.Font, to.Text, to.Depth) = (from.OutlineColor, from.Font, from.Text, from.Depth));
        CopyProperties<PlainButton>(newInstance, oldInstance, static (to, from) =>
            (to.PressedSprite, to.DisabledSprite) = (from.PressedSprite, from.DisabledSprite));
    }
}
