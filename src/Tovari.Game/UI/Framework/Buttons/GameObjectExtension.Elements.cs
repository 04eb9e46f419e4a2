using Tovari.Engine;

namespace Tovari;

public static partial class GameObjectExtension
{
    /// <summary>Returns the first element of the given type whose root object has exactly the given name.</summary>
    public static T? GetVKUIElementComponentInNamedChild<T>(this SceneObject go, [ObjectName] string name, bool includeInactive = false)
        where T : VKUIElementComponentNGUI
    {
        foreach (var element in go.GetComponentsInChildren<T>(includeInactive))
        {
            // The default root object is only set when the element first becomes active.
            var root = element.rootObject.Exists() ? element.rootObject : element.SceneObject;
            if (root.Name == name)
                return element;
        }
        return null;
    }

    public static T? GetVKUIElementComponentInNamedChild<T>(this Component mono, string name, bool includeInactive = false)
        where T : VKUIElementComponentNGUI
        => mono.SceneObject.GetVKUIElementComponentInNamedChild<T>(name, includeInactive);
}
