using Tovari.Engine;

namespace Tovari;

/// <summary>Raises events after the main camera has drawn a frame, so that handlers can draw over its picture.</summary>
public class DrawGizmosComponent : Component
{
    public event Action? drawGizmos;

    /// <summary>Raised only while <see cref="IsSelected"/> is set.</summary>
    public event Action? drawGizmosSelected;

    /// <summary>Replaces all handlers of the event with the same name.</summary>
    public Action? DrawGizmos { set => drawGizmos = value; }

    /// <inheritdoc cref="DrawGizmos"/>
    public Action? DrawGizmosSelected { set => drawGizmosSelected = value; }

    public bool IsSelected { get; set; }

    protected override void OnEnable() => Camera.Drawn += OnCameraDrawn;

    protected override void OnDisable() => Camera.Drawn -= OnCameraDrawn;

    protected override void OnDestroy() => drawGizmos = drawGizmosSelected = null;

    private void OnCameraDrawn(Camera camera)
    {
        if (camera != GameEnvironment.GetMainCamera())
            return;
        drawGizmos.Call();
        if (IsSelected)
            drawGizmosSelected.Call();
    }
}
