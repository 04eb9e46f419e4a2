using Velmora;

namespace Tovari;

/// <summary>The menu of all shops.</summary>
[UIAction(UIActionType.ShopMenuUIAction, OpenToPages = true)]
public class ShopMenuUIAction : GUISharedViewAction<ShopMenuUIView>
{
    public ShopMenuUIAction()
    {
        Properties.Add(OnlineFeatures.GetButton("MagicStoneShopButton", static it => GemShopUIAction.GetWrapperAction(null).Perform(it)));
        Open("ResourceBuildingShopButton", static () => new BuildingsShopUIAction<ResourceBuildingShopUIView>());
        Open("DefenceBuildingShopButton", static () => new BuildingsShopUIAction<DefenceBuildingShopUIView>());
        Open("OtherBuildingShopButton", static () => new BuildingsShopUIAction<OtherBuildingShopUIView>());
        Open("TrapShopButton", static () => new BuildingsShopUIAction<TrapShopUIView>());
        Open("ResourceShopButton", static () => new ResourceShopUIAction());
        Open("ItemShopButton", static () => new ItemShopUIAction());
        // Tickets are for free battles, so they are sold only if the player has unlocked free battles.
        var canBuy = BoostBattleTicket.IsCanBuyAny() && Player.Field.Castle!.IsReleasedFreeBattle;
        Properties.Add(Visible("Grid2a", canBuy));
        Properties.Add(Visible("Grid2b", !canBuy));
    }

    private void Open(string name, Func<GUIController> create) => OnClick(name, button => create().Perform(button));
}

/// <summary>Shows badges with the number of buildings of each kind that the player can build now.</summary>
public class ShopMenuUIView : GUIStackableView
{
    private static readonly (NotifyCountType Badge, Func<MapElementMaster, bool> IsCounted)[] Counts =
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

    public void UpdateBatch()
    {
        var (field, now) = (Player.Field, GameEnvironment.GetGameLogicComponent()!.CurrentServerTime);
        foreach (var (badge, isCounted) in Counts)
            BatchCountManager.Instance.UpdateBatchCounts(badge, field.GetCanPurchasableBuildingCount(isCounted, now));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateBatch();
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        UpdateBatch();
    }
}
