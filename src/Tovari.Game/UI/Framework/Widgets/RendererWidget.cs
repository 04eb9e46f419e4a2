using Tovari.Engine;

namespace Tovari;

/// <summary>Draws the renderers on and below its object between the widgets of the panel, in the order of their depth.</summary>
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
