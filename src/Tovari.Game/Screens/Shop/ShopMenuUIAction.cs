/*
 * Opens the individual shops from one menu and keeps the badge numbers on its building buttons
 * current. The action's constructor ties each button to a shop and chooses between two button
 * grids. The view recounts the badges when it is created and whenever it is returned to, using the
 * Badges table to pair each badge with the buildings it counts.
 */
using Velmora;

namespace Tovari;

/// <summary>The menu of the shops for gems, buildings, resources and tickets.</summary>
[UIAction(UIActionType.ShopMenuUIAction, AllowedInNewsPages = true)]
public class ShopMenuUIAction : GUISharedViewAction<ShopMenuUIView>
{
    public ShopMenuUIAction()
    {
        Properties.Add(OnlineFeatures.GetButton("MagicStoneShopButton", static it => GemShopUIAction.GetWrapperAction(null).Perform(it)));
        OpenWindowOnClick("ResourceBuildingShopButton", static () => new BuildingsShopUIAction<ResourceBuildingShopUIView>());
        OpenWindowOnClick("DefenceBuildingShopButton", static () => new BuildingsShopUIAction<DefenceBuildingShopUIView>());
        OpenWindowOnClick("OtherBuildingShopButton", static () => new BuildingsShopUIAction<OtherBuildingShopUIView>());
        OpenWindowOnClick("TrapShopButton", static () => new BuildingsShopUIAction<TrapShopUIView>());
        OpenWindowOnClick("ResourceShopButton", static () => new ResourceShopUIAction());
        OpenWindowOnClick("ItemShopButton", static () => new ItemShopUIAction());
        // Tickets are for free battles, so they are sold only if the player has unlocked free battles.
        var canBuy = BoostBattleTicket.IsCanBuyAny() && Player.Field.Castle!.IsReleasedFreeBattle;
        // Exactly one of the two grids is visible. The choice is made once, in the constructor, so
        // an action that already exists doesn't notice a later unlock.
        Properties.Add(Visible("Grid2a", canBuy));
        Properties.Add(Visible("Grid2b", !canBuy));
    }

    /// <summary>
    /// Takes a factory instead of a finished action, so a shop's action is constructed only on a
    /// click, and anew for each click. The button is passed on as the sender.
    /// </summary>
    private void OpenWindowOnClick(string name, Func<GUIController> createAction) => OnClick(name, button => createAction().Perform(button));
}

/// <summary>Shows badges for buildings that the player may still build. The numbers don't depend on his resources.</summary>
public class ShopMenuUIView : GUIStackableView
{
    /// <summary>
    /// Each predicate selects the buildings that its badge counts. A new badge needs only a row
    /// here, because UpdateBatch walks the whole table.
    /// </summary>
    private static readonly (NotifyCountType Badge, Func<MapElementMaster, bool> IsCounted)[] Badges =
    [
        (NotifyCountType.CanPurchasableResourceBuildingCount, MapElementExtensions.IsResourceBuilding),
        (NotifyCountType.CanPurchasableDefenceBuildingCount, MapElementExtensions.IsDefenceBuilding),
        (NotifyCountType.CanPurchasableOtherBuildingCount, MapElementExtensions.IsOtherBuilding),
        (NotifyCountType.CanPurchasableTrapCount, MapElementExtensions.IsTrap),
    ];

    public ShopMenuUIView()
    {
        WindowTitle = UIStrings.Get("SHOP");
        TemplatePathList.Add(GUITemplatePaths.SHOP_MENU);
    }

    protected override BGMClips? Music => BGMClips.Shop;

    /// <summary>Updates the numbers on the badges.</summary>
    public void UpdateBatch()
    {
        // Reads the server time once, so that all badges are counted for the same moment.
        var (field, now) = (Player.Field, GameEnvironment.GetGameLogicComponent()!.CurrentServerTime);
        foreach (var (badge, isCounted) in Badges)
            BatchCountManager.Instance.UpdateBatchCounts(badge, field.GetCanPurchasableBuildingCount(isCounted, now));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateBatch();
    }

    protected override void OnReturn()
    {
        // Buildings may have been placed since the menu was last shown, which would leave the old
        // numbers too high.
        base.OnReturn();
        UpdateBatch();
    }
}
