using Tovari.Engine;

namespace Tovari;

/// <summary>How much room things take on the screen, for whoever points at them.</summary>
public static partial class GameObjectExtension
{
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
