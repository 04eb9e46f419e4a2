/*
 * Shows a message box whose text is chosen once, in the constructor, from the building type and,
 * for storages, the resource type.
 */
namespace Tovari;

/// <summary>Informs the player which building he must upgrade first.</summary>
public class NeedUpgradeBuildingLevelUIAction : GUISharedViewAction<GUISinglePopupView>
{
    public NeedUpgradeBuildingLevelUIAction(MapType mapType, ResourceType resType, int buildingLevel)
    {
        View.WindowTitle = "注意";
        View.TemplatePathList.Add(GUITemplatePaths.MESSAGE_DIALOG_LABEL);
        View.SetOkButton();
        // The castle ignores the resource type and is the only named case that uses the level.
        // Other pairs, such as a resource storage with gems, show the raw type and level.
        Properties.Add(Text("MessageDialogLabel", (mapType, resType) switch
        {
            (MapType.ResourceStorage, ResourceType.Milk) => UIStrings.Get("PLEASE_UPGRADE_MILK_TANK"),
            (MapType.ResourceStorage, ResourceType.Wheat) => UIStrings.Get("PLEASE_UPGRADE_STOREHOUSE"),
            (MapType.ResourceStorage, ResourceType.Gold) => UIStrings.Get("PLEASE_UPGRADE_TREASURY"),
            (MapType.Castle, _) => UIUtils.GetNeedCastleUpgradeMessage(buildingLevel),
            _ => $"MapType: {mapType}, Level: {buildingLevel}",
        }));
    }
}
