using Tovari.Engine;

namespace Tovari;

/// <summary>Methods for buying buildings. The player first places a building, then pays for it.</summary>
public static class BuildingShop
{
    public static void StartPlacing(MapElementMaster master)
    {
        if (GameEnvironment.GetFieldComponent() is not { } field)
            return;
        // The shop has covered the buttons of the selected building. They would reappear and fade out now.
        GUIView.CloseByType<GUIGroupButtonView>(destroyImmediate: true);
        field.Deselect();
        if (!field.TryBuildMapElement(master))
            MessageBoxUIAction.CreatePopup("配置できません。", "配置可能なスペースがありません。");
    }

    /// <summary>Returns the zero-based castle level that allows one more building of a type that has reached its limit; −1 for none.</summary>
    public static int GetUnlockLevel(Field field, MapElementMaster master)
    {
        var baseId = MapElementExtensions.GetBaseId(master);
        return CastleMaster.GetUnlockLevel(baseId, field.GetBuildingCount(baseId), field.MapElementMasterType);
    }

    /// <summary>Returns a text that explains how to get more of a type that has reached its limit, or an empty text if that is impossible.</summary>
    public static string GetUnlockHint(Field field, MapElementMaster master)
        => GetUnlockLevel(field, master) is > 0 and var level ? UIUtils.GetNeedCastleUpgradeMessage(level) : "";
}

/// <summary>Opens the category of the shop that shows the statues in the storage.</summary>
[UIAction(UIActionType.StorageUIAction, AllowedInNewsPages = true)]
public class StorageUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender) => new BuildingsShopUIAction<StorageUIView>().Perform(sender);
}
