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

/// <summary>Opens one category of the building shop. A tap starts placing, a long press tells more.</summary>
public class BuildingsShopUIAction<T> : GUISharedViewAction<T> where T : BuildingShopUIView, new()
{
    private readonly MapElementMaster? master;

    /// <param name="jumpTo">The building to scroll to.</param>
    public BuildingsShopUIAction(MapElementMaster? jumpTo = null) => master = jumpTo;

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.UpdateProperties([new GUIControllerInfo { Name = "ShopItem", ClickEvent = OnClicked, HoldEvent = OnHold }], ignoreEnableProperty: true);
        if (master != null)
            View.JumpToMapElement(master);
    }

    private static MapElementMaster GetMapElementMaster(VKUIElementComponent item)
        => item.SceneObject.GetComponent<BuildingShopItemComponent>()!.GetMapElement();

    private void OnClicked(VKUIElementComponent item)
    {
        var chosen = GetMapElementMaster(item);
        if (Player!.Field.IsMaxPurchases(chosen))
        {
            MessageBoxUIAction.CreatePopup(
                "これ以上配置できません。", $"配置最大数に到達しています。\n{BuildingShop.GetRemedy(Player.Field, chosen)}".TrimEnd());
            return;
        }
        View.Close();
        BuildingShop.StartPlacing(chosen);
    }

    private void OnHold(VKUIElementComponent item)
    {
        if (Player!.TutorialData.IsNotOver)
            return;
        View.UpdateIndex();
        new BuildingShopItemDetailsUIAction(GetMapElementMaster(item)).Perform(View.RootObject);
    }
}

/// <summary>The statues that wait in the storage are the last category.</summary>
[UIAction(UIActionType.StorageUIAction)]
public class StorageUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender) => new BuildingsShopUIAction<StorageUIView>().Perform(sender);
}
