using Tovari.Engine;

namespace Tovari;

/// <summary>Determines which view is in front and which views can be touched.</summary>
public abstract partial class GUIViewNGUI
{
    /// <summary>Whether the colliders were enabled before <see cref="SetActiveBoxCollider"/> disabled them.</summary>
    private readonly Dictionary<BoxCollider, bool> boxColliderStateCache = [];

    /// <summary>Raised by <see cref="SetSortingOrder(int)"/>, even if the order stays the same.</summary>
    public event Action ChangeSortOrderObservers = DoNothing;

    public int SortOrder { get; protected set; }

    /// <summary>False while a popup covers the view.</summary>
    public bool IsActiveBoxCollider { get; private set; }

    /// <summary>Sets the depth of the object's panel. If it has none, sets the depth of its children's panels.</summary>
    public static void SetDepth(SceneObject? sceneObject, int depth)
    {
        if (!sceneObject.Exists())
            return;
        if (sceneObject.GetComponent<Panel>() is { } ownPanel)
        {
            ownPanel.Depth = depth;
            return;
        }
        foreach (var child in sceneObject.Transform.Children)
        {
            if (child.SceneObject.GetComponent<Panel>() is { } panel)
                panel.Depth = depth;
        }
    }

    public static void SetSortingOrderAndDepth(SceneObject? sceneObject, int num)
    {
        if (!sceneObject.Exists())
            return;
        foreach (var panel in sceneObject.GetComponentsInChildren<Panel>())
            (panel.SortingOrder, panel.Depth) = (num, num);
    }

    /// <summary>Returns the view of this type that was created first, even if it is hidden.</summary>
    public static T? GetFirstView<T>() where T : GUIView => FirstordefaultView<T>(static _ => true);

    /// <summary>
    /// Returns the visible view of this type with the highest sorting order. If several have the same order, returns the last created one.
    /// </summary>
    public static T? GetFrontView<T>() where T : GUIViewNGUI
    {
        T? front = null;
        foreach (var view in CreatedViews)
        {
            if (view is T { Visible: true } match && (front == null || match.SortOrder >= front.SortOrder))
                front = match;
        }
        return front;
    }

    public void SetSortingOrder(int num) => SetSortingOrder(RootObject, num);

    protected void SetSortingOrder(SceneObject? sceneObject, int num)
    {
        if (!sceneObject.Exists())
            return;
        // Includes inactive panels. Otherwise they would have the old order when they are activated.
        foreach (var panel in sceneObject.GetComponentsInChildren<Panel>(includeInactive: true))
            panel.SortingOrder = num;
        SortOrder = num;
        ChangeSortOrderObservers();
    }

    /// <summary>
    /// Disables the colliders of the view, or restores their previous state. Calls aren't counted: after several popups have covered the view, the
    /// first call with true restores everything.
    /// </summary>
    public void SetActiveBoxCollider(bool enabled)
    {
        IsActiveBoxCollider = enabled;
        var isCacheEmpty = boxColliderStateCache.Count == 0;
        if (enabled && isCacheEmpty)
            return;
        foreach (var component in ComponentsCache)
        {
            if (component is not BoxCollider collider || !collider.Exists())
                continue;
            if (!enabled && isCacheEmpty)
                boxColliderStateCache[collider] = collider.Enabled;
            collider.Enabled = enabled && boxColliderStateCache.GetValueOrDefault(collider, true);
        }
        if (enabled)
            boxColliderStateCache.Clear();
    }
}
