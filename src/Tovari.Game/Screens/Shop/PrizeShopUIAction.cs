using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The window in which the player trades jade, which he wins in class battles, for prizes. Each of the four shops has a tab.</summary>
public class PrizeShopUIAction : GUISharedViewAction<PrizeShopUIView>
{
    private const int SHOP_COUNT = 4;

    private int shopId;

    public PrizeShopUIAction(int shopId)
    {
        this.shopId = shopId;
        Properties.AddRange([.. CreateTabs()]);
    }

    [UIAction(UIActionType.PrizeShopUIAction, AllowedInNewsPages = true)]
    public static GUIController Create() => new PrizeShopUIAction(PrizeShop.TOURNAMENT_ID);

    /// <summary>Opens the tab of a shop.</summary>
    /// <param name="mode">Id of the shop.</param>
    public void SetMode(int mode, bool refreshButtons)
    {
        if (mode == shopId)
            return;
        shopId = mode;
        View.SetMode(mode);
        if (refreshButtons)
            UpdateProperties(Enumerable.Range(1, SHOP_COUNT).Select(id => new GUIControllerInfo { Name = $"Group{id}Button", Enabled = id != shopId }));
    }

    protected override void OnPerform(SceneObject? sender)
    {
        if (OnlineFeatures.WarnIfOffline())
            return;
        View.Create();
        var first = shopId;
        shopId = -1;
        SetMode(first, refreshButtons: false);
    }

    private IEnumerable<GUIInfo> CreateTabs() => Enumerable.Range(1, SHOP_COUNT)
        .Select(id => new GUIControllerInfo { Name = $"Group{id}Button", Enabled = id != shopId, ClickEvent = _ => SetMode(id, refreshButtons: true) });
}

public class PrizeShopUIView : GUIStackableView
{
    private PrizeShopSubview? subview;

    /// <summary>The kind of goods in the open tab, for the message that there are none.</summary>
    private string tabName = GetTabName(-1);

    public PrizeShopUIView()
    {
        WindowTitle = "交換所";
        TemplatePathList.Add(GUITemplatePaths.PRIZE_SHOP_MENU);
    }

    /// <summary>The shop in the open tab.</summary>
    public PrizeShop? PrizeShop { get; private set; }

    public PrizeShopCache? PrizeShopCache { get; private set; }

    protected override BGMClips? Music => BGMClips.Shop;

    public static string GetTabName(int mode) => mode switch
    {
        1 => "将兵",
        2 => "紅玉・資源",
        3 => "財宝・道具",
        4 => "スタンプ",
        _ => "物",
    };

    public bool NeedCacheRefresh() => PrizeShopCache == null || TimeService.UtcNow > PrizeShopCache.ChangeDate;

    /// <summary>Shows the offers of a shop. Requests them from the server if they are missing or out of date.</summary>
    /// <param name="mode">Id of the shop.</param>
    public void SetMode(int mode)
    {
        tabName = GetTabName(mode);
        if (NeedCacheRefresh())
        {
            var session = GameLogicComponent;
            if (!session.UseNetwork())
            {
                LogService.LogWarning("ネットワークでテストしてください");
                return;
            }
            session.WhenAnswered(session.ExecutePrizeShopService(new GetPrizeShopCommand()), cache =>
            {
                PrizeShopCache = cache;
                if (RootObject.Exists())
                    CreateSubview(cache.PrizeShops.GetValueOrDefault(mode));
            });
        }
        else
        {
            CreateSubview(PrizeShopCache!.PrizeShops.GetValueOrDefault(mode));
        }
        DisableButtonAnimations(mode);
    }

    public void CreateSubview(PrizeShop? shop)
    {
        PrizeShop = shop;
        subview?.Destroy();
        subview = shop == null ? null : new PrizeShopSubview(this, shop);
        subview?.Create();
        UpdateEmptyLabel();
    }

    public void UpdateResourceLabel()
    {
        UpdateProperty(Text("ResourceLabel", UIUtils.ToAmount(Player.Resources.TournamentPrizeResource.Amount)));
        UpdateEmptyLabel();
    }

    public void UpdateEmptyLabel()
    {
        // The label stays hidden until the server has sent the offers.
        var isEmpty = PrizeShopCache != null && PrizeShop?.Menus.Values.Any(static menu => menu.IsOffered) != true;
        UpdateProperty(Text("EmptyLabel", isEmpty ? $"交換できる{tabName}がありません。" : "", isEmpty));
    }

    /// <summary>Called after a trade. Removes a sold-out offer, and disables offers that the player can't afford any more.</summary>
    internal void OnTraded(PrizeShopItemComponent item)
    {
        UpdateResourceLabel();
        subview?.Update(item);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateResourceLabel();
    }

    /// <summary>Highlights the open tab.</summary>
    private void DisableButtonAnimations(int mode) => UpdateProperties(Enumerable.Range(1, 4).SelectMany(tab => (GUIInfo[])
    [
        Visible($"Group{tab}Button_on", tab == mode),
        Visible($"Group{tab}Button_off", tab != mode),
    ]));
}

public class PrizeShopSubview : GUIResizeCameraScrollListSubview
{
    private const string SUB_ELEMENT_NAME = "PrizeShopScrollItem";

    /// <summary>Number of offers that are created per frame.</summary>
    private const int CREATE_ELEMENT_STEP = 10;

    private readonly PrizeShopUIView prizeShopView;
    private readonly PrizeShop shop;

    public PrizeShopSubview(PrizeShopUIView view, PrizeShop shop) : base(view, ScrollType.VERTICAL, false, GUITemplatePaths.PRIZE_SHOP_SCROLL)
        => (prizeShopView, this.shop, IsUseLabelCaches) = (view, shop, false);

    public void Update(PrizeShopItemComponent tradedItem)
    {
        if (tradedItem.Menu!.IsLimitTradeCount)
            RemoveChild(ObjectList.First(row => tradedItem.Transform.IsSelfOrDescendantOf(row.Transform)));
        foreach (var row in ObjectList)
            row.GetComponentInChildren<PrizeShopItemComponent>(includeInactive: true)?.UpdateView();
    }

    protected override void GenerateElements() => StartRoutine(GenerateElementsCoroutine());

    /// <summary>Fills the visible rows immediately. Otherwise, the list would disappear for some frames whenever the player opens another tab.</summary>
    private IEnumerator GenerateElementsCoroutine()
    {
        var menus = shop.Menus.Values.Where(static menu => menu.IsOffered).OrderBy(static menu => menu.Priority).ThenBy(static menu => menu.Id).ToList();
        var placeholder = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.PRIZE_SHOP_SCROLL_ITEM);
        for (var i = 0; i < menus.Count; i++)
            AddChild(CreateScrollElement(i, SUB_ELEMENT_NAME, placeholder), isExecuteSort: false);
        ResetPosition();
        SortPosition();
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.PRIZE_SHOP_SCROLL_ITEM_DELAY);
        var rows = ObjectList.ToList();
        for (var i = 0; i < menus.Count; i++)
        {
            var item = Scene.Instantiate(template, rows[i].Transform);
            item.SetLayerRecursively(0);
            item.GetComponent<PrizeShopItemComponent>()!.Initialize(shop, menus[i], prizeShopView);
            if ((i + 1) % CREATE_ELEMENT_STEP == 0)
                yield return null;
        }
        CheckVisible();
    }
}
