using Tovari.Engine;

namespace Tovari;

public static partial class GameObjectExtension
{
    /// <summary>The first element of that kind whose root object has exactly that name.</summary>
    public static T? GetVKUIElementComponentInNamedChild<T>(this SceneObject go, [ObjectName] string name, bool includeInactive = false)
        where T : VKUIElementComponentNGUI
    {
        foreach (var element in go.GetComponentsInChildren<T>(includeInactive))
        {
            // One that was never active has no root object yet.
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
