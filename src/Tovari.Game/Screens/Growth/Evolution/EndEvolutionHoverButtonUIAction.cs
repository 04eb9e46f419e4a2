/*
 * Binds a tap callback and a card's face sprite to a hover view above a map element; all of it is
 * set in the constructor, before the caller runs Perform, and the view itself only names its
 * template.
 */
namespace Tovari;

/// <summary>A button with the face of the evolved card, above the laboratory.</summary>
public class EndEvolutionHoverButtonUIAction : GUISharedViewAction<EndEvolutionHoverButtonUIView>
{
    private const int hoverButtonHeight = 10;

    public EndEvolutionHoverButtonUIAction(MapElementComponent mapElementComponent, Card elem, Action action)
    {
        View.PlaceAbove(mapElementComponent);
        View.Height += hoverButtonHeight;
        OnClick("HoverButton", action);
        Properties.Add(UnitHoverUIView.GetUnitFaceSpriteInfo(elem));
    }
}

public class EndEvolutionHoverButtonUIView : GUIHoverView
{
    public EndEvolutionHoverButtonUIView() => TemplatePathList.Add(GUITemplatePaths.END_EVOLUTION_HOVER_BUTTON);
}
