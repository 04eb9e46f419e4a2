using Tovari.Engine;

namespace Tovari;

/// <summary>Caches objects and components of a view, so that they can be found without searching the object tree.</summary>
public abstract partial class GUIView
{
    protected List<SceneObject> ChildrenCache { get; } = [];

    /// <summary>
    /// The components that the objects in <see cref="ChildrenCache"/> had when they were added. Some may have been destroyed.
    /// </summary>
    protected List<Component> ComponentsCache { get; } = [];

    /// <summary>Objects that were added since the last refresh.</summary>
    protected List<SceneObject> AdditionalCache { get; } = [];

    /// <summary>Instantiates a template as a child of the parent, or as a root object if the parent is null.</summary>
    public virtual SceneObject AddChild(SceneObject? parent, Template template)
    {
        var instance = Scene.Instantiate(template);
        if (parent != null)
            instance.Transform.SetParent(parent.Transform);
        AddCache(instance);
        return instance;
    }

    /// <summary>Adds an object and its descendants to the cache. They can be found after the next call of <see cref="RefreshCaches"/>.</summary>
    public void AddCache(SceneObject top)
    {
        AdditionalCache.Add(top);
        foreach (var child in top.Transform.Children)
            AddCache(child.SceneObject);
    }

    /// <summary>Removes destroyed objects from the cache, and adds the objects from <see cref="AdditionalCache"/>.</summary>
    public void RefreshCaches()
    {
        ChildrenCache.RemoveAll(static it => !it.Exists());
        AdditionalCache.RemoveAll(static it => !it.Exists());
        ChildrenCache.AddRange(AdditionalCache);
        foreach (var it in AdditionalCache)
            it.GetComponents(ComponentsCache);
        AdditionalCache.Clear();
    }

    /// <summary>Removes the box colliders of an object and its active descendants from <see cref="ComponentsCache"/>.</summary>
    public void ReleaseComponentsCacheIn(SceneObject parent)
    {
        var colliders = parent.GetComponentsInChildren<BoxCollider>().ToHashSet<Component>();
        ComponentsCache.RemoveAll(colliders.Contains);
    }

    public void RemoveObject(SceneObject sceneObject, bool isImmediate)
    {
        AdditionalCache.RemoveAll(added => added.Transform.IsSelfOrDescendantOf(sceneObject.Transform));
        if (isImmediate)
            Scene.DestroyNow(sceneObject);
        else
            Scene.Destroy(sceneObject);
    }

    protected SceneObject? FastFindInChildrenCache([ObjectName] string name) => ChildrenCache.Find(it => it.Name == name);

    public T? FirstordefaultComponent<T>() where T : Component
    {
        foreach (var component in ComponentsCache)
        {
            if (component is T found && found.Exists())
                return found;
        }
        return null;
    }

    /// <summary>
    /// Moves an object up in the object tree to <paramref name="targetParent"/>, and adds the positions of the parents in between to its position.
    /// The positions of widgets among these parents aren't added. If there are such widgets, the object is put below the root object of the view
    /// instead, inside one new object per widget.
    /// </summary>
    protected void MoveChildToParent(SceneObject child, SceneObject targetParent)
    {
        var position = child.Transform.LocalPosition;
        var widgets = 0;
        while (child.Transform.Parent is { } parent && parent != targetParent.Transform)
        {
            if (parent.SceneObject.GetComponent<Widget>() != null)
                widgets++;
            else
                position += parent.LocalPosition;
            child.Transform.SetParent(parent.Parent);
        }
        child.Transform.LocalPosition = position;
        for (; widgets > 0; widgets--)
        {
            var wrapper = new SceneObject(child.Name, RootObject!.Transform);
            child.Transform.SetParent(wrapper.Transform);
            child = wrapper;
        }
    }

    private void ReleaseCaches()
    {
        ChildrenCache.Clear();
        ComponentsCache.Clear();
        AdditionalCache.Clear();
    }
}
