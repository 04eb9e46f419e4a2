/*
 * Adds a button to the laboratory's group buttons that opens the spell window, and prepares that
 * window with the player's laboratory.
 */
namespace Tovari;

public class MagicLaboratoryGroupButtonUIAction : BuildingGroupButtonUIAction<MagicLaboratoryGroupButtonUIView>
{
    public MagicLaboratoryGroupButtonUIAction(MapElementComponent component) : base(component)
    {
        View.SetMagicLaboratoryGroupButtonUIView(component.MapElement!);
        OnClick("MagicLaboButton", static button => new MagicLaboratoryUIAction().Perform(button));
    }
}

public class MagicLaboratoryGroupButtonUIView : BuildingGroupButtonUIView
{
    public void SetMagicLaboratoryGroupButtonUIView(MapElement element)
    {
        // Offers the button only in the normal state; the click handler is registered regardless.
        if (element.GetBuildingState() == BuildingState.Normal)
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_MAGIC_LABO);
    }
}

/// <summary>Opens the window in which spells are ordered.</summary>
public class MagicLaboratoryUIAction : GUISharedViewAction<MagicLaboratoryUIView>
{
    public MagicLaboratoryUIAction()
    {
        // Needs a laboratory on the player's field. Setting it subscribes the view to refreshes,
        // which the view ignores until it is created.
        View.Labo = (MagicLaboratory)Player.Field.GetBuildingByType(MapType.MagicLaboratory)!;
        View.Labo.Synchronize();
        OnClick("InstaFinishButton", View.OnClickedFinishButton);
    }
}
