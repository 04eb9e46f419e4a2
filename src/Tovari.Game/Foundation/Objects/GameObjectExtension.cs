using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Extension methods for scene objects.</summary>
public static partial class GameObjectExtension
{
    /// <summary>
    /// Returns the first component of this type whose object has exactly this name. Searches the object itself, then its descendants.
    /// </summary>
    public static T? GetComponentInNamedChild<T>(this SceneObject go, [ObjectName] string name, bool includeInactive = false) where T : Component
    {
        foreach (var component in go.GetComponentsInChildren<T>(includeInactive))
        {
            if (component.SceneObject.Name == name)
                return component;
        }
        return null;
    }

    public static T? GetComponentInNamedChild<T>(this Component mono, string name, bool includeInactive = false) where T : Component
        => mono.SceneObject.GetComponentInNamedChild<T>(name, includeInactive);

    public static T GetOrAddComponent<T>(this SceneObject go) where T : Component, new() => go.GetComponent<T>() ?? go.AddComponent<T>();

    public static HashSet<SceneObject> GetAllChildrenAndMyself(this SceneObject go)
    {
        var found = new HashSet<SceneObject>();
        GetAllChildrenInternal(found, go);
        return found;
    }

    public static HashSet<SceneObject> GetAllChildrenWithoutMyself(this SceneObject go)
    {
        var found = go.GetAllChildrenAndMyself();
        found.Remove(go);
        return found;
    }

    /// <summary>Returns all descendants with this name, including inactive ones, but never the object itself.</summary>
    public static HashSet<SceneObject> FindGameObjectByName(this SceneObject go, string name)
    {
        var found = go.GetAllChildrenWithoutMyself();
        found.RemoveWhere(child => child.Name != name);
        return found;
    }

    /// <summary>Returns the names from the topmost ancestor down to the object, separated by dots.</summary>
    public static string GetFullName(this SceneObject go)
        => go.Transform.Parent == null ? go.Name : go.Transform.Parent.SceneObject.GetFullName() + "." + go.Name;

    /// <summary>Changes the parent, but keeps the local position, rotation and scale.</summary>
    public static SceneObject SetParent(this SceneObject children, SceneObject parent)
    {
        children.Transform.SetParent(parent.Transform, Parenting.KeepLocalTransform);
        return children;
    }

    /// <summary>Starts the coroutine on the object's <c>Transform</c>. The object must be active.</summary>
    public static Coroutine StartCoroutine(this SceneObject self, IEnumerator routine)
        => self.GetComponentInChildren<Component>()!.StartCoroutine(routine);

    private static void GetAllChildrenInternal(HashSet<SceneObject> found, SceneObject go)
    {
        found.Add(go);
        foreach (var child in go.Transform.Children)
            GetAllChildrenInternal(found, child.SceneObject);
    }
}
