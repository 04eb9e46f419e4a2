/*
 * Checks the shop that sells resources for gems: how much each offer adds, what it costs, when it
 * is shown and what a purchase changes. CreatePlayer supplies a player with a given storage and no
 * gems, so the expected balances are exact.
 */
namespace Tovari;

[Collection("Shared state")]
public class ResourceShopTests
{
    /// <summary>
    /// With 60000 of 100000 gold, 40000 are free: 10 % (10000) fits, 50 % (50000) doesn't, and
    /// filling up adds 40000. Fractions are dropped, so 10 % of 99999999 is 9999999.
    /// </summary>
    [Theory]
    // The arrays are the amounts and prices of the offers for 10 %, 50 % and a full storage, with 0 for offers that can't be bought.
    [InlineData(ResourceType.Gold, 1000, 0, new[] { 100, 500, 1000 }, new[] { 1, 1, 2 })]
    [InlineData(ResourceType.Wheat, 1000, 0, new[] { 100, 500, 1000 }, new[] { 1, 2, 4 })]
    [InlineData(ResourceType.Milk, 1000, 0, new[] { 100, 500, 1000 }, new[] { 5, 13, 25 })]
    [InlineData(ResourceType.Gold, 100000, 60000, new[] { 10000, 0, 40000 }, new[] { 10, 0, 23 })]
    [InlineData(ResourceType.Gold, 100, 99, new[] { 0, 0, 1 }, new[] { 0, 0, 1 })]
    [InlineData(ResourceType.Gold, 99999999, 0, new[] { 9999999, 49999999, 99999999 }, new[] { 1249, 3361, 5999 })]
    [InlineData(ResourceType.Gold, 100, 100, new[] { 0, 0, 0 }, new[] { 0, 0, 0 })]
    // Without a storage there is nothing to fill.
    [InlineData(ResourceType.Milk, 0, 0, new[] { 0, 0, 0 }, new[] { 0, 0, 0 })]
    public void Resource_offers_add_10_or_50_percent_or_fill_the_storage(ResourceType type, int capacity, int amount, int[] added, int[] gems)
    {
        var player = CreatePlayer(type, capacity, amount);
        // The expected arrays depend on the order of Items: 10 %, 50 %, full.
        var offers = Array.FindAll(ResourceShopItemManager.Items, item => item.Type == type);
        Assert.Equal(added, offers.Select(item => item.CanPurchase(player) ? item.GetAddAmount(player) : 0));
        Assert.Equal(gems, offers.Select(item => item.CanPurchase(player) ? item.GetPrice(player) : 0));
        // If the storage is full, the shop still displays the first two offers, although they can't be bought.
        var isFull = capacity > 0 && amount == capacity;
        // Offers that can be bought are shown. An empty storage without capacity isn't full, so
        // nothing is shown for it.
        Assert.Equal(added.Select((sum, i) => sum > 0 || isFull && i < 2), offers.Select(item => item.CanDisplay(player)));
    }

    [Theory]
    [InlineData(306, ResourceType.Gold, 50)]
    [InlineData(612, ResourceType.Wheat, 100)]
    [InlineData(2570, ResourceType.Milk, 10)]
    public void Offer_ids_resolve_to_their_resource_and_percentage(int id, ResourceType type, int ratio)
        => Assert.Equal(new ResourceShopItemInfo(type, ratio), ResourceShopItemManager.GetBy(id));

    [Fact]
    public void A_failed_purchase_changes_neither_gems_nor_gold()
    {
        var player = CreatePlayer(ResourceType.Gold, 100000, 0);
        var gems = player.Resources.Gems!;
        // Exactly the price of the offer that is bought at the end, which therefore leaves 0.
        gems.AddForFree(27, ResourceChangeReason.CHEAT);
        Assert.Throws<VokCommonException>(() => new BuyResourceFromShopCommand { ShopItemId = 356 }.Execute(player));
        Assert.Throws<InvalidOperationException>(() => new BuyResourceFromShopCommand { ShopItemId = 300 }.Execute(player));
        // Checked after both failures, so neither may have taken gems or added gold before
        // throwing.
        Assert.Equal((27, 0), (gems.Amount, player.Resources.Gold.Amount));

        // The same player can still buy: 50 % of 100000 adds 50000 gold.
        new BuyResourceFromShopCommand { ShopItemId = 306 }.Execute(player);
        Assert.Equal((0, 50000), (gems.Amount, player.Resources.Gold.Amount));
    }

    private static Player CreatePlayer(ResourceType type, int capacity, int amount)
    {
        var player = new Player { Id = 1, Resources = new UserResources(1) };
        var resource = player.Resources.GetResourceByType(type)!;
        resource.Initialize(capacity, amount);
        // Removes whatever gems a new player starts with.
        player.Resources.Gems!.Subtract(player.Resources.Gems.Amount, ResourceChangeReason.CHEAT);
        return player;
    }
}
