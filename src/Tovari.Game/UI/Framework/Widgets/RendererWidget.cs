using Tovari.Engine;

namespace Tovari;

/// <summary>Draws the renderer on its object between the widgets of the panel, in the order of their depth.</summary>
public class RendererWidget : Widget
{
    private PanelPlace? place;

    protected override void OnStart() => Apply();

    protected override void OnLateUpdate() => Apply();

    private void Apply()
    {
        place ??= SceneObject.GetOrAddComponent<PanelPlace>();
        place.Depth = Depth;
    }
}
