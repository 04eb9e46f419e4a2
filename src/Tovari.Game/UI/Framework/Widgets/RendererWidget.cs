using Tovari.Engine;

namespace Tovari;

/// <summary>Draws the renderer on its object between the other widgets of the panel, according to the depth.</summary>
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
