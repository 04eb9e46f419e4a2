/*
 * Clicks through the item box, the item shop and the material search, and compares the windows
 * with the stock of the player. Items and currency are put directly into the player's model before
 * the window in question is used. The two tests of prices add a difference to the exact price: 0
 * must succeed and use up the whole amount, while -1 must open the window about the missing
 * currency and charge nothing.
 */
using Velmora;

namespace Tovari;

/// <summary>Tests the item box, the item shop and the search for battles that give a material.</summary>
[Collection("Shared state")]
public sealed class ItemTests : SessionTest
{
    private static Player Player => Player.Instance!;

    /// <summary>
    /// Adds one item for each id, so the box, limited to one category, must list exactly as many
    /// entries as there are ids.
    /// </summary>
    [Theory]
    [InlineData(ItemBox.CategoryType.EvolutionMaterial, 80000101, 80000102)]
    [InlineData(ItemBox.CategoryType.CardAbilityMaterial, 84000001, 84000002)]
    [InlineData(ItemBox.CategoryType.BoostBattleTicket, 83000001, 83000002)]
    [InlineData(ItemBox.CategoryType.ConstructionTimeTicket, 82000001)]
    public void Tapping_an_item_shows_its_description(ItemBox.CategoryType category, params int[] ids)
    {
        foreach (var id in ids)
            Player.ItemBox.AddItem(category, id, 1, ResourceChangeReason.CHEAT);
        ItemBoxUIAction.CreatePerform(null, [category]);
        Step(1);
        var list = GUIView.CreatedViews.OfType<ItemBoxUIView>().Single().Subview!;
        Assert.Equal(ids.Length, list.ObjectList.Count);
        foreach (var item in list.ObjectList)
        {
            item.GetComponent<VKUIElementComponentNGUI>()!.Click();
            Step(0.2f);
            // The popup that was opened last belongs to the clicked item. It is closed again
            // before the next item is clicked.
            var info = GUIView.CreatedViews.OfType<GUIPopupView>().Last();
            Assert.NotEqual("", info.RootObject!.FindInChildren("DescriptionLabel")!.GetComponent<Label>()!.Text ?? "");
            info.Close();
            Step(0.5f);
        }
    }

    [Fact]
    public void Used_up_item_is_not_shown_in_the_item_box()
    {
        const int TreasureMapId = 83000002;
        foreach (var id in (int[])[83000001, TreasureMapId])
            Player.ItemBox.AddItem(ItemBox.CategoryType.BoostBattleTicket, id, 1, ResourceChangeReason.CHEAT);
        // The first ticket remains as a counterpart, so the single entry shows that only the
        // used-up item has disappeared.
        Player.ItemBox.SubtructItem(ItemBox.CategoryType.BoostBattleTicket, TreasureMapId, 1, ResourceChangeReason.CHEAT);
        ItemBoxUIAction.CreatePerform(null, [ItemBox.CategoryType.BoostBattleTicket]);
        Step(1);
        Assert.Single(GUIView.CreatedViews.OfType<ItemBoxUIView>().Single().Subview!.ObjectList);
    }

    [Theory]
    [InlineData(UIActionType.ItemsBoxUIAction, typeof(ItemBoxUIView))]
    [InlineData(UIActionType.CardAbilityMaterialBoxUIAction, typeof(ItemBoxUIView))]
    [InlineData(UIActionType.StorageUIAction, typeof(StorageUIView))]
    public void News_can_link_to_the_item_boxes_and_the_storage(UIActionType type, Type view)
    {
        new GUIWebViewAction(URLType.News).Perform();
        Step(1);
        // The link carries the number of the action type, and is followed from within the open
        // news page.
        GUIStackableView.LastViewStack().RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!.FollowLink("game://transition?type=" + (int)type);
        Step(1);
        Assert.IsType(view, GUIStackableView.LastViewStack());
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(-1, false)]
    public void Searching_for_battles_with_a_material_requires_the_full_price(int difference, bool isFound)
    {
        var field = Player.Field;
        // The castle is overwritten before the price is calculated, so that the price belongs to
        // the state in which the search runs.
        field.OverwriteMapElement(field.Castle!, 9, field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        var (gold, price) = (Player.Resources.Gold, Player.CalculateSearchBattleTargetsResource().Amount);
        gold.SetAmount(price + difference);
        EvolutionMaterialSearchConfirmUIAction.Open(EvolutionMaterialKind.Chalice);
        Step(0.5f);
        Assert.Equal(UIUtils.ToAmount(price), GUIViewNGUI.GetFirstView<MessageBoxUIView>()!.RootObject!.FindInChildren("ResourceAmountLabel")!.GetComponent<Label>()!.Text);
        Click<MessageBoxUIView>("OkButton");
        Step(0.5f);
        // If the view wasn't opened, the expression is null and counts as not found.
        Assert.Equal(isFound, GUIViewNGUI.GetFirstView<SelectBattlePlayerUIView>()?.BattleTargetInfos != null);
        Assert.Equal(!isFound, GUIViewNGUI.GetFirstView<NeedMoreResourceUIView>() != null);
        Assert.Equal(isFound ? 0 : price + difference, gold.Amount);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(-1, false)]
    public void Buying_a_ticket_requires_its_price_and_using_it_resets_the_opponents(int difference, bool isBought)
    {
        var gems = Player.Resources.Gems!;
        new ItemShopUIAction().Perform();
        Step(0.5f);
        var offer = GUIView.CreatedViews.OfType<ItemShopUIView>().Single().RootObject!.FindInChildren(ItemShopItemSelectorSubview.ElementName)!;
        var ticket = offer.GetComponent<ItemShopItemComponent>()!.Item!;
        gems.SetAmount(ticket.Price + difference);
        // An empty list, unlike null, stands for opponents that have already been searched. Using
        // the ticket has to set it back to null.
        session.BattleTargetInfos = [];
        offer.GetComponent<VKUIElementComponentNGUI>()!.Click();
        Step(0.5f);
        Click<MessageBoxUIView>("OkButton");
        Step(0.5f);
        var ownedItem = Player.ItemBox.SafeGetItem(ticket.CategoryType, ticket.TypeId);
        // A ticket that wasn't bought is still returned as an item, with the number 0.
        Assert.Equal((isBought ? 0 : ticket.Price + difference, isBought ? 1 : 0), (gems.Amount, ownedItem.Number));
        Assert.Equal(!isBought, GUIViewNGUI.GetFirstView<NotEnoughGemsUIView>() != null);
        if (!isBought)
            return;
        // After the purchase, a second message box leads to the popup in which the ticket is used.
        Click<MessageBoxUIView>("OkButton");
        Step(0.5f);
        Click<UseItemPopupUIView>("OkButton");
        // The item object from before is read again, so it has to reflect the use of the ticket.
        Assert.Equal((0, null), (ownedItem.Number, session.BattleTargetInfos));
    }
}
