/*
 * Builds the ticket shop window and carries a purchase from the click to the offer to use the
 * ticket. Creating the view runs OnCreated, which builds the subview; that adds a row for each
 * ticket on sale and stores its Item in the row's ItemShopItemComponent. A click climbs from the
 * button to that component, so no lookup by index is needed. Once the player confirms, Buy checks
 * the gems, sends the command and opens the message that leads to UseItemPopupUIAction.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Sells tickets, which cost gems, and offers to use a bought ticket immediately.</summary>
public class ItemShopUIAction : GUISharedViewAction<ItemShopUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        // View.Create has to come first, because it makes the rows that this entry finds by name.
        // The rows share one name, so a single entry serves the whole list.
        UpdateProperties([new GUIControllerInfo { Name = ItemShopItemSelectorSubview.ElementName, ClickEvent = OnClicked }]);
    }

    private void OnClicked(VKUIElementComponent element)
    {
        var item = element.SceneObject.GetComponentInParent<ItemShopItemComponent>(includeInactive: true)!.Item!;
        new ResourceBuyConfirmUIAction(
            item.DisplayName + "の購入", item.DisplayName, "1個", UIUtils.ToAmount(item.Price), UIUtils.GetFontIconName(item), () => Buy(item))
            .Perform(element.SceneObject);
    }

    private void Buy(Item item)
    {
        // The list shows tickets whatever the player's gems, so this check decides. If it fails,
        // the shop closes and no command is sent.
        if (!Player.Resources.Gems!.CanAfford(item.Price))
        {
            View.Close();
            new NotEnoughGemsUIAction(0, null).Perform();
            return;
        }
        GameLogicComponent.ExecutePlayerCommand(new BuyItemCommand(item.CategoryType, item.TypeId));
        var boughtItem = Player.ItemBox.SafeGetItem(item.CategoryType, item.TypeId);
        var message = new MessageBoxUIAction(
            boughtItem.DisplayName, boughtItem.DisplayName + "を購入しました。", () => new UseItemPopupUIAction(boughtItem).Perform(), MessageBoxType.OkCancel);
        message.OkSpriteName = "使う";
        message.CancelSpriteName = "あとで";
        message.Perform();
    }
}

public class ItemShopUIView : GUIStackableView
{
    public ItemShopUIView()
    {
        WindowTitle = "道具";
        TemplatePathList.Add(GUITemplatePaths.ITEM_SHOP_MENU);
        Properties.Add(Text("InformationLabel", UIStrings.Get("GEM_EXPLANATION")));
        Properties.Add(Visible("EmptyLabel", Master<BoostBattleTicketType>.GetList().Count == 0));
    }

    public ItemShopItemSelectorSubview? Subview { get; private set; }

    protected override BGMClips? Music => BGMClips.Shop;

    protected override void OnCreated()
    {
        base.OnCreated();
        Subview = new ItemShopItemSelectorSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, GUITemplatePaths.ITEM_SHOP_ITEM);
        Subview.Create();
    }
}

/// <summary>Lists the tickets for sale.</summary>
public class ItemShopItemSelectorSubview(GUIViewNGUI view, SceneObject? parent, string elementPrefabPath) : GUIScrollSubviewPerPage(view, parent)
{
    public const string ElementName = "ShopItem";

    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementPrefabPath);
        var index = 0;
        foreach (var type in Master<BoostBattleTicketType>.GetList().Order(new BoostTicketComparer()))
        {
            // Tickets with a price below 1 are left out, like unreleased ones. The index rises
            // only when a row is added, so of three types with the second skipped, the rows get 0
            // and 1.
            if (BoostBattleTicket.IsReleasedType(type) && type.Price >= 1)
                AddItem(View.AddChild(ContentObject!, template), Player.ItemBox.SafeGetItem(ItemBox.CategoryType.BoostBattleTicket, type.Id), index++);
        }
    }

    private void AddItem(SceneObject itemObject, Item item, int index)
    {
        itemObject.Name = ElementName;
        itemObject.GetComponent<ItemShopItemComponent>()!.SetItem(item);
        var element = itemObject.GetComponent<VKUIDragPanelContentComponent>()!;
        element.Index = index;
        AddChild(element);
        itemObject.GetComponentsInChildren<VKUIButtonComponent>().ForEach(button => ResourceShopItemSelectorSubview.AddLogName(button, item.DisplayName));
    }

    /// <summary>Sorts by the kind of boost, materials before experience, and then by descending price.</summary>
    public class BoostTicketComparer : IComparer<BoostBattleTicketType>
    {
        /// <summary>
        /// The operands are swapped to sort downwards: for x at 50 and y at 100 gems,
        /// 100.CompareTo(50) is positive, so x comes after y. A higher GetPriority value likewise
        /// comes first.
        /// </summary>
        public int Compare(BoostBattleTicketType? x, BoostBattleTicketType? y) => x!.BoostType == y!.BoostType
            ? y.Price.CompareTo(x.Price)
            : UIUtils.GetPriority(y.BoostType).CompareTo(UIUtils.GetPriority(x.BoostType));
    }
}

public class ItemShopItemComponent : Component
{
    [TemplateField] private TextureWidget itemTexture;
    [TemplateField] private Label nameLabel;
    [TemplateField] private Label priceLabel;
    [TemplateField] private Label effectTitleLabel;
    [TemplateField] private Label effectValueLabel;

    /// <summary>
    /// Null until SetItem runs, which must happen before the row can be clicked, because OnClicked
    /// relies on a value here.
    /// </summary>
    public Item? Item { get; private set; }

    public void SetItem(Item item)
    {
        Item = item;
        itemTexture.Texture = Resources2.Load<Texture>(UIUtils.GetItemShopTexture(item), allowNull: true);
        priceLabel.Text = UIUtils.ToAmount(item.Price);
        // Only boost tickets have a duration, so another kind of item gets just its picture and
        // price.
        if (item is not BoostBattleTicket ticket)
            return;
        nameLabel.Text = UIUtils.ToUseTitle(ticket);
        effectTitleLabel.Text = "有効時間";
        effectValueLabel.Text = ticket.Type.BoostMinutes + "分";
    }
}
