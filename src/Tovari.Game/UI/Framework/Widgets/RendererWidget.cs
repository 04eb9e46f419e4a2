using Tovari.Engine;

namespace Tovari;

/// <summary>Draws the renderers on and below its object at the depth of this widget, between the other widgets of the panel.</summary>
public class RendererWidget : Widget
{
    private PanelPlace? panelPlace;

    protected override void OnStart() => ApplyDepth();

    protected override void OnLateUpdate() => ApplyDepth();

    private void ApplyDepth()
    {
        panelPlace ??= SceneObject.GetOrAddComponent<PanelPlace>();
        panelPlace.Depth = Depth;
    }
}
