namespace Tovari;

/// <summary>Tells the player what an element can do.</summary>
public class BuildingInfoUIAction : GUISharedViewAction<BuildingInfoUIView>
{
    public BuildingInfoUIAction(MapElement element)
    {
        View.Initialize(element);
        OnClick("OkButton", View.Close);
    }
}
