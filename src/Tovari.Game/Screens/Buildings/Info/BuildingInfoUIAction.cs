/*
 * Opens the information window for one element; its OK button closes it.
 */
namespace Tovari;

public class BuildingInfoUIAction : GUISharedViewAction<BuildingInfoUIView>
{
    public BuildingInfoUIAction(MapElement element)
    {
        View.Initialize(element);
        OnClick("OkButton", View.Close);
    }
}
