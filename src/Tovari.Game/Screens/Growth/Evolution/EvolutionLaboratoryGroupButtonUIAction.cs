/*
 * Adds the button for unit research to the button group of an evolution laboratory and opens the
 * evolution dialog on a tap; the view adds the button's template only if the building's state is
 * Normal at construction.
 */
namespace Tovari;

public class EvolutionLaboratoryGroupButtonUIAction : BuildingGroupButtonUIAction<EvolutionLaboratoryGroupButtonUIView>
{
    public EvolutionLaboratoryGroupButtonUIAction(MapElementComponent component) : base(component)
    {
        var laboratory = (EvolutionLaboratory)component.MapElement!;
        View.SetEvolutionLaboratoryGroupButtonUIView(laboratory);
        OnClick("ResearchUnitButton", button => EvolutionLaboratoryComponent.ShowEvolutionDialog(laboratory, button));
    }
}

public class EvolutionLaboratoryGroupButtonUIView : BuildingGroupButtonUIView
{
    public void SetEvolutionLaboratoryGroupButtonUIView(MapElement element)
    {
        if (element.GetBuildingState() == BuildingState.Normal)
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_RESEARCH_UNIT);
    }
}
