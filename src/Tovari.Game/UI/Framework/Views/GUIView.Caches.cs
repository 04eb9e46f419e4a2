using Tovari.Engine;

namespace Tovari;

/// <summary>All objects and components of a view, kept so that nobody has to search its tree.</summary>
public abstract partial class GUIView
{
    protected List<SceneObject> ChildrenCache { get; } = [];

    /// <summary>Destroyed ones stay until the next pass over them.</summary>
    protected List<Component> ComponentsCache { get; } = [];

    /// <summary>What was added since the last refresh.</summary>
    protected List<SceneObject> AdditionalCache { get; } = [];

    /// <summary>Instantiates a template below an object of the view, or as a root.</summary>
    public virtual SceneObject AddChild(SceneObject? parent, Template template)
    {
        var instance = Scene.Instantiate(template);
        if (parent != null)
            instance.Transform.SetParent(parent.Transform);
        AddCache(instance);
        return instance;
    }

    /// <summary>Counts an object and all below it as the view's from the next refresh on.</summary>
    public void AddCache(SceneObject top)
    {
        AdditionalCache.Add(top);
        foreach (var child in top.Transform.Children)
            AddCache(child.SceneObject);
    }

    /// <summary>Forgets what was destroyed and takes in what was added.</summary>
    public void RefreshCaches()
    {
        ChildrenCache.RemoveAll(static it => !it.Exists());
        AdditionalCache.RemoveAll(static it => !it.Exists());
        ChildrenCache.AddRange(AdditionalCache);
        foreach (var it in AdditionalCache)
            it.GetComponents(ComponentsCache);
        AdditionalCache.Clear();
    }

    /// <summary>Forgets the touch areas of a branch whose items a subview is about to destroy.</summary>
    public void ReleaseComponentsCacheIn(SceneObject parent)
    {
        var colliders = parent.GetComponentsInChildren<BoxCollider>().ToHashSet<Component>();
        ComponentsCache.RemoveAll(colliders.Contains);
    }

    public void RemoveObject(SceneObject it, bool isImmediate)
    {
        AdditionalCache.RemoveAll(added => added.Transform.IsChildOf(it.Transform));
        if (isImmediate)
            Scene.DestroyNow(it);
        else
            Scene.Destroy(it);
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
    /// Lifts an object up to one of its ancestors. It keeps its place on the screen as far as plain objects lie between;
    /// for each widget on the way it is wrapped into an object of its own.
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
