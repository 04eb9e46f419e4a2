using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Contains an instance of a shared control and can replace it with a new instance that looks the same. Buttons in the control use the object of this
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
    public static string GetFullName(SceneObject it, string path)
    {
        var name = path.Length > 0 ? it.Name + "/" + path : it.Name;
        return it.Transform.Parent == null ? name : GetFullName(it.Transform.Parent.SceneObject, name);
    }

    /// <param name="reset">Whether the new instance looks like the template instead of the old instance.</param>
    public void Load(bool reset)
    {
        var template = Resources2.LoadPrefab(VKUI_ELEMENTS_PATH + "DynamicImageButton", allowNull: false)!;
        var (old, made) = (vkuiRoot.Exists() ? vkuiRoot : null, Scene.Instantiate(template, Transform));
        made.Transform.SetParent(Transform, Parenting.Fresh);
        foreach (var button in made.GetComponentsInChildren<VKUIButtonComponent>())
            button.rootObject = SceneObject;
        if (old != null)
        {
            // Keeps the name, because screens and CopyProperties use it to find the objects.
            made.Name = old.Name;
            if (!reset)
                CopyLooks(made, old);
            Scene.Destroy(old);
        }
        vkuiRoot = made;
    }

    /// <summary>Calls the action with the new and the old component for each object path that exists in both objects.</summary>
    public static void CopyProperties<T>(SceneObject newObject, SceneObject oldObject, Action<T, T> action) where T : Component
    {
        var copies = new Dictionary<string, int>();
        var fresh = newObject.GetComponentsInChildren<T>();
        foreach (var old in oldObject.GetComponentsInChildren<T>())
        {
            var name = GetFullName(old.SceneObject, "");
            foreach (var match in fresh.Where(it => GetFullName(it.SceneObject, "") == name))
            {
                action(match, old);
                copies[name] = copies.GetValueOrDefault(name) + 1;
            }
        }
        foreach (var (name, count) in copies)
        {
            if (count > 1)
                throw new InvalidOperationException("同名のオブジェクトがあったので正しくプロパティを引き継げなかった: " + name);
        }
    }

    private static void CopyLooks(SceneObject made, SceneObject old)
    {
        CopyProperties<BoxCollider>(made, old, static (to, from) => (to.Center, to.Size) = (from.Center, from.Size));
        CopyProperties<SpriteWidget>(made, old, static (to, from) =>
        {
            (to.Atlas, to.SpriteName, to.Depth) = (from.Atlas, from.SpriteName, from.Depth);
            to.MakePixelPerfect();
        });
        CopyProperties<Label>(made, old, static (to, from) =>
            (to.OutlineColor, to.Font, to.Text, to.Depth) = (from.OutlineColor, from.Font, from.Text, from.Depth));
        CopyProperties<PlainButton>(made, old, static (to, from) =>
            (to.PressedSprite, to.DisabledSprite) = (from.PressedSprite, from.DisabledSprite));
    }
}
