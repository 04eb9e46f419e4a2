using Tovari.Engine;

namespace Tovari;

/// <summary>Gives the renderer on its object a place among the widgets of the panel above, by the widget's depth.</summary>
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
