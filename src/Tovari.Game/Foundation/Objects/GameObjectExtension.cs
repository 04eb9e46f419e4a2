using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Searches and changes of scene objects. Searches meet the object itself first, then its branches depth first.</summary>
public static class GameObjectExtension
{
    /// <summary>The first component of that kind whose own object has exactly that name.</summary>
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

    /// <summary>All descendants of that name, inactive ones included, never the object itself.</summary>
    public static HashSet<SceneObject> FindGameObjectByName(this SceneObject go, string name)
    {
        var found = go.GetAllChildrenWithoutMyself();
        found.RemoveWhere(child => child.Name != name);
        return found;
    }

    /// <summary>The names from the topmost ancestor down, joined by points.</summary>
    public static string GetFullName(this SceneObject go)
        => go.Transform.Parent == null ? go.Name : go.Transform.Parent.SceneObject.GetFullName() + "." + go.Name;

    /// <summary>Takes the same place in the new parent's frame as it had in the old one's.</summary>
    public static SceneObject SetParent(this SceneObject children, SceneObject parent)
    {
        children.Transform.SetParent(parent.Transform, Parenting.KeepLocal);
        return children;
    }

    /// <summary>Runs the routine on the first component of the branch; the object must carry one.</summary>
    public static Coroutine StartCoroutine(this SceneObject self, IEnumerator routine)
        => self.GetComponentInChildren<Component>()!.StartCoroutine(routine);

    private static void GetAllChildrenInternal(HashSet<SceneObject> found, SceneObject go)
    {
        found.Add(go);
        foreach (var child in go.Transform.Children)
            GetAllChildrenInternal(found, child.SceneObject);
    }

    /// <summary>Its size points from the upper right to the lower left corner. A pointer of the tutorial is as small as a point.</summary>
    public static Bounds GetBoundsFromWidget(this Widget widget)
    {
        var corners = widget.WorldCorners;
        var center = (corners[0] + corners[2]) * 0.5f;
        return new Bounds(center, TutorialScenes.IsWidgetTutorial(widget) ? EngineUtils.V3_ZERO : corners[0] - corners[2]);
    }

    /// <summary>Around all active widgets of the branch, or around all its colliders, hidden ones too.</summary>
    public static Bounds GetOverallBoundsBoxCollider(this SceneObject go, bool useWidgets = true, Widget? ignoreWidget = null)
        => useWidgets ? GetOverallBoundsOfWidgets(go, ignoreWidget) : GetOverallBoundsOfColliders(go);

    /// <summary>Around all active colliders of the branch, in pixels of the main camera.</summary>
    public static Bounds GetOverallScreenBoundsMainCameraBoxCollider(this SceneObject go)
    {
        var camera = GameEnvironment.GetMainCamera()!;
        var bounds = new Bounds(camera.WorldToScreen(go.Transform.Position), EngineUtils.V3_ZERO);
        if (go.GetComponent<BoxCollider>() is { } own)
        {
            bounds = GetScreenBounds(camera, own);
            DebugLog.LogWarning("Base bounds " + bounds);
        }
        foreach (var collider in go.GetComponentsInChildren<BoxCollider>())
            bounds.Encapsulate(GetScreenBounds(camera, collider));
        return bounds;
    }

    private static Bounds GetOverallBoundsOfWidgets(SceneObject go, Widget? ignoreWidget)
    {
        var own = go.GetComponent<Widget>();
        var bounds = own != null && own != ignoreWidget
            ? own.GetBoundsFromWidget()
            : new Bounds(go.Transform.Position, EngineUtils.V3_ZERO);
        // The object's own widget is met again, which turns its box the right way round.
        foreach (var widget in go.GetComponentsInChildren<Widget>())
        {
            if (widget != ignoreWidget)
                bounds.Encapsulate(widget.GetBoundsFromWidget());
        }
        return bounds;
    }

    private static Bounds GetOverallBoundsOfColliders(SceneObject go)
    {
        var bounds = new Bounds(go.Transform.Position, EngineUtils.V3_ZERO);
        if (go.GetComponent<BoxCollider>() is { } own)
            bounds = own.Bounds;
        else if (go.GetComponent<Widget>() is { } widget)
            bounds = new Bounds(widget.WorldCenter, widget.WorldCorners[0] - widget.WorldCenter);
        foreach (var collider in go.GetComponentsInChildren<BoxCollider>(includeInactive: true))
            bounds.Encapsulate(collider.Bounds);
        return bounds;
    }

    private static Bounds GetScreenBounds(Camera camera, BoxCollider collider)
    {
        var center = camera.WorldToScreen(collider.Transform.TransformPoint(collider.Center));
        var end = camera.WorldToScreen(collider.Transform.TransformPoint(collider.Center + collider.Size));
        return new Bounds(center, end - center);
    }
}
