namespace Tovari.Engine;

public sealed partial class SceneObject
{
    private readonly List<Component> components = [];

    /// <summary>The components in the order in which they were added, the transform first.</summary>
    public IReadOnlyList<Component> Components => components;

    public T AddComponent<T>() where T : Component, new() => (T)AddComponent(new T());

    /// <summary>Adds a component. On an active object, its OnCreate and OnEnable run before the call returns.</summary>
    public Component AddComponent(Component component)
    {
        if (component is Transform)
            throw new InvalidOperationException("Every SceneObject already has a Transform. Don't add another one.");
        components.Add(component);
        component.Attach(this);
        World.DestroyIfOwnerIsDestroyed(component, this);
        component.CallDueHooks();
        return component;
    }

    /// <summary>
    /// Also works on an object that is marked for destruction, because code that has closed its own view may still need the components.
    /// </summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T found && CanBeFound(component))
                return found;
        }
        return null;
    }

    /// <summary>Adds the components of this type to the list, without clearing it.</summary>
    public void GetComponents<T>(List<T> found) where T : class
    {
        foreach (var component in components)
        {
            if (component is T match && CanBeFound(component))
                found.Add(match);
        }
    }

    public List<T> GetComponents<T>() where T : class
    {
        var found = new List<T>();
        GetComponents(found);
        return found;
    }

    /// <summary>Whether the component exists. While the whole object is marked for destruction, its components can still be found.</summary>
    private bool CanBeFound(Component component)
        => component.Exists() || component.Lifetime == Lifetime.MarkedForDestruction && Lifetime == Lifetime.MarkedForDestruction;

    internal void RemoveComponent(Component component) => components.Remove(component);
}
