namespace Tovari;

/// <summary>The view of buildings without special features. Walls have different buttons if several are selected.</summary>
public class DefenceBuildingComponent : MapElementComponent
{
    private bool HasRowOfWalls => FieldComponent!.SelectedMapElements.Count >= 2;

    public override void NormalizeGroupButtons()
    {
        if (IsGroupButtonUpToDate() || !ClearAndCheckIfSelectedForGroupButton())
            return;
        if (IsMultiSelectable() && HasRowOfWalls)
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
        return HasRowOfWalls ? GroupButtonView is MultiWallGroupButtonUIView : GroupButtonView is WallGroupButtonUIView;
    }
}
