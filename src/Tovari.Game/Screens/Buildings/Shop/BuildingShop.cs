using Tovari.Engine;

namespace Tovari;

/// <summary>What shop windows and their details share: a purchase begins with the building in the player's hand.</summary>
public static class BuildingShop
{
    public static void StartPlacing(MapElementMaster master)
    {
        if (GameEnvironment.GetFieldComponent() is { } field && !field.TryBuildMapElement(master))
            ShowNoSpace();
    }

    /// <summary>The castle level, from 0, that allows one more of a kind that has all that may stand now; −1 when none does.</summary>
    public static int GetUnlockLevel(Field field, MapElementMaster master)
    {
        var baseId = MapElementExtensions.GetBaseId(master);
        return CastleMaster.GetUnlockLevel(baseId, field.GetBuildingCount(baseId), field.MapElementMasterType);
    }

    /// <summary>What the player can do about a kind that has all that may stand now; empty when nothing helps.</summary>
    public static string GetRemedy(Field field, MapElementMaster master)
        => GetUnlockLevel(field, master) is > 0 and var level ? UIUtils.GetNeedCastleUpgradeMessage(level) : "";

    public static void ShowNoSpace() => MessageBoxUIAction.CreatePopup("配置できません。", "配置可能なスペースがありません。");
}

/// <summary>The statues that wait in the storage are the last category.</summary>
[UIAction(UIActionType.StorageUIAction)]
public class StorageUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender) => new BuildingsShopUIAction<StorageUIView>().Perform(sender);
}
