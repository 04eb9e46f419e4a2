using Tovari.Engine;

namespace Tovari;

/// <summary>Calls its handlers after the main camera has drawn, so that they can draw over its picture.</summary>
public class DrawGizmosComponent : Component
{
    public event Action? drawGizmos;

    /// <summary>Called only while <see cref="IsSelected"/> is set.</summary>
    public event Action? drawGizmosSelected;

    /// <summary>Replaces all handlers.</summary>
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
