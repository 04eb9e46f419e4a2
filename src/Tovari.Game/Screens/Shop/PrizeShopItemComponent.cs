using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one offer of the prize shop and trades it.</summary>
public class PrizeShopItemComponent : Component
{
    /// <summary>The offer's name if the offer has an end date or a limit.</summary>
    [TemplateField] private Label nameLabel1;

    /// <summary>The offer's name if the offer has neither an end date nor a limit.</summary>
    [TemplateField] private Label nameLabel2;
    [TemplateField] private Label costLabel;
    [TemplateField] private SpriteWidget costIcon;
    [TemplateField] private Label limitLabel;
    [TemplateField] private Grid iconGrid;
    [TemplateField] public VKUIButtonComponent buttonComp;
    [TemplateField] private VKUIButtonComponent iconButtonComp;

    private PrizeShopUIView? view;
    private PrizeShop? shop;

    public PrizeShopMenu? Menu { get; private set; }

    private PrizeResourceCost Cost => (PrizeResourceCost)Menu!.Cost;

    public void Initialize(PrizeShop prizeShop, PrizeShopMenu menu, PrizeShopUIView shopView)
    {
        (shop, Menu, view) = (prizeShop, menu, shopView);
        var (itemSet, hasDetails) = (menu.Prize.ItemSet, menu.Prize.HasEndDate || menu.HasLimitTradeCount);
        (nameLabel1.Enabled, nameLabel2.Enabled) = (hasDetails, !hasDetails);
        nameLabel1.Text = nameLabel2.Text = UIUtils.GetDescription(itemSet, isSummary: true);
        (costLabel.Text, costIcon.SpriteName) = (UIUtils.ToAmount(Cost.Value), UIUtils.ResourceTypeToSpriteName(Cost.Type));
        UIUtils.AddCardBoxElement(iconGrid, itemSet.Contents[0].CreateBoxElem());
        iconGrid.Reposition();
        if (itemSet.Contents[0].Data is ItemSet.CardData { TypeId: var cardTypeId })
        {
            // Centres the portrait, because the template of cards leaves room for a caption below it.
            iconGrid.Transform.LocalPosition = new(0, -12, 0);
            iconButtonComp.ClickEvent += _ => ShowDetails(Master<CardType>.Get(cardTypeId));
        }
        else
            iconButtonComp.MakeStatic();
        buttonComp.ClickEvent += _ => ShowConfirmation();
        UpdateView();
    }

    public void UpdateView()
    {
        var menu = Menu!;
        limitLabel.Text = (menu.HasLimitTradeCount ? $"残り{menu.RemainingTradeCount}回 " : "")
            + (menu.Prize.HasEndDate ? UIUtils.DateTimeToSimpleString(TimeService.ConvertFromUtc(menu.Prize.EndDate)) + "まで" : "");
        buttonComp.IsEnabled = menu.Cost.CanAfford(Player.Instance!);
    }

    private static void ShowDetails(CardType type)
        => new CardDetailsUIAction(new Card(0, type, 0, 0, null, 0), null, null, previewMode: true).Perform();

    private void ShowConfirmation() => MessageBoxUIAction.CreatePopup(
        Cost.DisplayName + "を交換",
        $"{Cost.DisplayName}{Cost.Value}で{UIUtils.GetDescription(Menu!.Prize.ItemSet, isSummary: false)}を引き換えます。\nよろしいですか？",
        Trade, MessageBoxType.OkCancel, isIncludeIcon: true);

    private void Trade()
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.WhenAnswered(session.ExecutePrizeShopService(new TradePrizeCommand(shop!.Id, Menu!.Id)), _ =>
        {
            Menu.TradedCount++;
            Menu.Cost.Subtract(Player.Instance!, ResourceChangeReason.TOURNAMENT_PRIZE_SHOP_COST);
            // Gives a copy, because ReceiveItemSet empties the set, and the player may trade the offer again.
            ItemSetUIAction.ReceiveItemSet(view!.RootObject, Menu.Prize.ItemSet.Clone(isReflesh: true), null, isForceEmpty: true, silent: false);
            if (view.RootObject.Exists())
                view.OnTraded(this);
        });
    }
}
