using Tovari.Engine;

namespace Tovari;

/// <summary>A bubble with the portrait of the card in a barrack or an ambush.</summary>
public class BarrackUnitHoverUIAction : GUISharedViewAction<UnitHoverUIView>
{
    public BarrackUnitHoverUIAction(MapElementComponent component)
    {
        View.PlaceAbove(component);
        View.MapElementComponent = component;
        OnClick("Background", () => component.BuildModeSelect());
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Update();
    }
}
