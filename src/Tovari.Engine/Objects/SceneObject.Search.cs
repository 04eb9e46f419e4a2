namespace Tovari.Engine;

/// <summary>The methods that search in children look at the object itself first, then depth-first at its children in their order.</summary>
public sealed partial class SceneObject
{
    /// <summary>Returns the first component of this type in this branch, including the object itself.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;
        var own = GetComponent<T>();
        if (own != null)
            return own;
        foreach (var child in Transform.Children)
        {
            var found = child.SceneObject.GetComponentInChildren<T>(includeInactive);
            if (found != null)
                return found;
        }
        return null;
    }

    /// <summary>Returns all components of this type in this branch, including those of the object itself.</summary>
    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return found;
    }

    public void GetComponentsInChildren<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return;
        GetComponents(found);
        foreach (var child in Transform.Children)
            child.SceneObject.GetComponentsInChildren(found, includeInactive);
    }

    /// <summary>Returns the component of this type from the object itself or, if it has none, from the closest ancestor that has one.</summary>
    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class
    {
        for (var at = Transform; at != null; at = at.Parent)
        {
            if (!includeInactive && !at.SceneObject.ActiveInHierarchy)
                continue;
            var found = at.SceneObject.GetComponent<T>();
            if (found != null)
                return found;
        }
        return null;
    }

    /// <summary>Returns the first object with exactly this name in this branch, including the object itself.</summary>
    public SceneObject? FindInChildren([ObjectName] string name, bool includeInactive = false)
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;
        if (Name == name)
            return this;
        foreach (var child in Transform.Children)
        {
            var found = child.SceneObject.FindInChildren(name, includeInactive);
            if (found != null)
                return found;
        }
        return null;
    }
}
