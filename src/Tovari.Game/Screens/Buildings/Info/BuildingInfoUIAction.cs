namespace Tovari;

/// <summary>Shows information about an element.</summary>
public class BuildingInfoUIAction : GUISharedViewAction<BuildingInfoUIView>
{
    public BuildingInfoUIAction(MapElement element)
    {
        View.Initialize(element);
        OnClick("OkButton", View.Close);
    }
}
