/*
 * Lets the player inspect a selected statue or put it away; the view collects both button
 * templates before the action attaches their handlers.
 */
namespace Tovari;

/// <summary>The buttons of a statue: one shows its information, the other returns it to the storage.</summary>
public class DecorationGroupButtonUIAction : GUISharedViewAction<DecorationGroupButtonUIView>
{
    public DecorationGroupButtonUIAction(MapElementComponent component)
    {
        var statue = (Decoration)component.MapElement!;
        View.SetGroupButtonUIView(statue);
        OnClick("InfoButton", button => new BuildingInfoUIAction(statue).Perform(button));
        OnClick("RemoveDecorationButton", () =>
        {
            // The command identifies the statue by position, sub-id and level, read at the click
            // and not when the buttons opened.
            GameLogicComponent.ExecutePlayerCommand(
                new RemoveDecorationCommand { Position = statue.MapPosition, SubId = statue.GetSubId(), Level = statue.Level });
            // Comes after the command so that the menu is checked against the new state.
            BuildSubMenuManager.Instance.ReCheck();
        });
    }
}

public class DecorationGroupButtonUIView : ElementGroupButtonUIView
{
    public virtual void SetGroupButtonUIView(Decoration statue)
    {
        SetElement(statue);
        TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_INFO);
        TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_REMOVE_DECORATION);
    }
}
