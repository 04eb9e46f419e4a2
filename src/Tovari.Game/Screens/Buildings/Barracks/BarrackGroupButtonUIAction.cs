/*
 * Builds the row of buttons for a selected building: the action passes the element to its view,
 * which adds the barrack template only in the normal state, and a click on BarrackButton opens the
 * window for choosing the card.
 */
namespace Tovari;

/// <summary>The row of buttons of a barrack or an ambush.</summary>
public class BarrackGroupButtonUIAction : BuildingGroupButtonUIAction<BarrackGroupButtonUIView>
{
    public BarrackGroupButtonUIAction(MapElementComponent component) : base(component)
    {
        var element = component.MapElement!;
        View.SetBarrackGroupButtonUIView(element);
        OnClick("BarrackButton", button => new BarrackUIAction((IBarrack)element).Perform(button));
    }
}

public class BarrackGroupButtonUIView : BuildingGroupButtonUIView
{
    public void SetBarrackGroupButtonUIView(MapElement element)
    {
        if (element.GetBuildingState() == BuildingState.Normal)
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_BARRACK);
    }
}
