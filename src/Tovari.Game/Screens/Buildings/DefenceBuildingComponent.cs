namespace Tovari;

/// <summary>
/// The view of buildings that need no separate class, such as cannons, storages and walls. Shows different buttons for one wall and for several.
/// </summary>
public class DefenceBuildingComponent : MapElementComponent
{
    private bool AreSeveralElementsSelected => FieldComponent!.SelectedMapElements.Count >= 2;

    public override void NormalizeGroupButtons()
    {
        if (IsGroupButtonUpToDate() || !ClearAndCheckIfSelectedForGroupButton())
            return;
        if (IsMultiSelectable() && AreSeveralElementsSelected)
            OpenGroupButtons(new MultiWallGroupButtonUIAction(this));
        else if (IsMultiSelectable())
            OpenGroupButtons(new WallGroupButtonUIAction(this));
        else if (MapElement is Ballista)
            OpenGroupButtons(new BallistaGroupButtonUIAction(this));
        else
            OpenGroupButtons(new BuildingGroupButtonUIAction<BuildingGroupButtonUIView>(this));
    }

    protected override bool IsGroupButtonUpToDate()
    {
        if (!IsMainSelected() || !IsMultiSelectable())
            return IsGroupButtonUpToDate<BuildingGroupButtonUIView>();
        return AreSeveralElementsSelected ? GroupButtonView is MultiWallGroupButtonUIView : GroupButtonView is WallGroupButtonUIView;
    }
}
