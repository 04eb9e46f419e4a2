using Tovari.Engine;

namespace Tovari;

/// <summary>Calculates the bounds of objects on the screen, for arrows that point at them.</summary>
public static partial class GameObjectExtension
{
    /// <summary>
    /// Returns the bounds of a widget. Their size is negative, because it is measured from the upper right to the lower left corner. For the
    /// tutorial's own pointers it is zero.
    /// </summary>
    public static Bounds GetBoundsFromWidget(this Widget widget)
    {
        var corners = widget.WorldCorners;
        var center = (corners[0] + corners[2]) * 0.5f;
        return new Bounds(center, TutorialScenes.IsWidgetTutorial(widget) ? EngineUtils.V3_ZERO : corners[0] - corners[2]);
    }

    /// <summary>
    /// Returns bounds around all active widgets in the object and its children. Without <paramref name="useWidgets"/>, returns bounds around all
    /// colliders instead, including inactive ones.
    /// </summary>
    public static Bounds GetOverallBoundsBoxCollider(this SceneObject go, bool useWidgets = true, Widget? ignoreWidget = null)
        => useWidgets ? GetOverallBoundsOfWidgets(go, ignoreWidget) : GetOverallBoundsOfColliders(go);

    /// <summary>Returns approximate bounds around all active colliders in the object and its children, in pixels of the main camera.</summary>
    public static Bounds GetOverallScreenBoundsMainCameraBoxCollider(this SceneObject go)
    {
        var camera = GameEnvironment.GetMainCamera()!;
        var bounds = new Bounds(camera.WorldToScreen(go.Transform.Position), EngineUtils.V3_ZERO);
        if (go.GetComponent<BoxCollider>() is { } ownCollider)
        {
            bounds = GetScreenBounds(camera, ownCollider);
            DebugLog.LogWarning("Base bounds " + bounds);
        }
        foreach (var collider in go.GetComponentsInChildren<BoxCollider>())
            bounds.Encapsulate(GetScreenBounds(camera, collider));
        return bounds;
    }

    private static Bounds GetOverallBoundsOfWidgets(SceneObject go, Widget? ignoreWidget)
    {
        var ownWidget = go.GetComponent<Widget>();
        var bounds = ownWidget != null && ownWidget != ignoreWidget
            ? ownWidget.GetBoundsFromWidget()
            : new Bounds(go.Transform.Position, EngineUtils.V3_ZERO);
        // The size of a widget's bounds is negative. Including the object's own widget again makes it positive.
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
        if (go.GetComponent<BoxCollider>() is { } ownCollider)
            bounds = ownCollider.Bounds;
        else if (go.GetComponent<Widget>() is { } widget)
            // Half the widget's size, and negative: from its centre to its lower left corner.
            bounds = new Bounds(widget.WorldCenter, widget.WorldCorners[0] - widget.WorldCenter);
        foreach (var collider in go.GetComponentsInChildren<BoxCollider>(includeInactive: true))
            bounds.Encapsulate(collider.Bounds);
        return bounds;
    }

    /// <summary>Returns the collider's approximate bounds in pixels: projects only its centre and its size, not all corners.</summary>
    private static Bounds GetScreenBounds(Camera camera, BoxCollider collider)
    {
        var center = camera.WorldToScreen(collider.Transform.LocalToWorldPoint(collider.Center));
        var centerPlusSize = camera.WorldToScreen(collider.Transform.LocalToWorldPoint(collider.Center + collider.Size));
        return new Bounds(center, centerPlusSize - center);
    }
}
