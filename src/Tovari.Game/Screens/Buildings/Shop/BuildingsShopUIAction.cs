using Tovari.Engine;

namespace Tovari;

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
        if (Player.Field.IsMaxPurchases(chosen))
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
        if (Player.TutorialData.IsNotOver)
            return;
        View.UpdateIndex();
        new BuildingShopItemDetailsUIAction(GetMapElementMaster(item)).Perform(View.RootObject);
    }
}
