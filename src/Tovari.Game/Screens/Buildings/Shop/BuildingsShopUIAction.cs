/*
 * Opens one category of the shop and connects its items to placement and details. The items share
 * one object name, so a single entry handles clicks and holds for all, and the master is read from
 * the item that was touched. A click closes the window and starts placing; a hold opens the
 * details.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Opens a category of the building shop, where the player selects a building to place.</summary>
public class BuildingsShopUIAction<T> : GUISharedViewAction<T> where T : BuildingShopUIView, new()
{
    private readonly MapElementMaster? master;

    /// <param name="jumpTo">The building to scroll to; null for none.</param>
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
        var master = GetMapElementMaster(item);
        // Items at their limit still react to clicks, to explain why. TrimEnd drops the line break
        // when there is no hint.
        if (Player.Field.IsMaxPurchases(master))
        {
            MessageBoxUIAction.CreatePopup(
                "これ以上配置できません。", $"配置最大数に到達しています。\n{BuildingShop.GetUnlockHint(Player.Field, master)}".TrimEnd());
            return;
        }
        View.Close();
        BuildingShop.StartPlacing(master);
    }

    private void OnHold(VKUIElementComponent item)
    {
        if (Player.TutorialData.IsNotOver)
            return;
        // Must happen before the details open, so that the window can scroll back to this page on
        // return.
        View.UpdateIndex();
        new BuildingShopItemDetailsUIAction(GetMapElementMaster(item)).Perform(View.RootObject);
    }
}
