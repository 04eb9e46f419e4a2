/*
 * Sells prizes from a fixed list of offers and lists packs of gems. PrizeOffers builds the shops
 * anew for each request, and PrizeShopHandler fills in how often the calling user has taken each
 * offer. Only these counts are stored, in PrizeTrades, under keys made of user, shop and offer. A
 * trade reads the shop the same way, so its checks see the current counts.
 */
using Velmora;

namespace Tovari.Server;

/// <summary>Sells prizes for the currency that players win in the tournament and the league.</summary>
public class PrizeShopHandler : ServiceHandler, PrizeShopService
{
    /// <summary>
    /// Builds all shops to return one, with the calling user's counts already filled in.
    /// </summary>
    public PrizeShop GetPrizeShop(int id) => GetPrizeShopCache().PrizeShops.GetValueOrDefault(id) ?? throw new VokCommonException("交換所がありません。");

    public PrizeShopCache GetPrizeShopCache()
    {
        var trades = Server.GetState<PrizeTrades>();
        var shops = PrizeOffers.Create();
        foreach (var shop in shops.Values)
        {
            // An offer that the user has never taken has no entry and gets 0. The shops belong to
            // this call alone, so writing one user's counts into them doesn't affect others.
            foreach (var menu in shop.Menus.Values)
                menu.TradedCount = trades.Counts.GetValueOrDefault(CreateKey(shop.Id, menu.Id));
        }
        return new() { ChangeDate = TimeService.UtcNow.AddHours(1), PrizeShops = shops };
    }

    public void TradePrize(int id, int menuId)
    {
        // Unknown offers, exhausted limits and offers outside their term all get the same message.
        // The limit can be judged only because GetPrizeShop has set TradedCount.
        if (!GetPrizeShop(id).Menus.TryGetValue(menuId, out var menu) || menu.IsLimitTradeCount || !menu.Prize.Term.IsEnable(TimeService.UtcNow))
            throw new VokCommonException("現在交換できません。");
        if (!menu.Cost.CanAfford(Player))
            throw new VokCommonException(menu.Cost.DisplayName + "が不足しています。");
        menu.Cost.Subtract(Player, ResourceChangeReason.TOURNAMENT_PRIZE_SHOP_COST);
        new Letters(Server).GiveOrSend(Account, menu.Prize.ItemSet, ResourceChangeReason.UNKNOWN, "交換した品物");
        // TradedCount still holds the number from before this trade: 2 becomes 3. The count and
        // the player's record are stored separately, hence the two saves.
        Server.GetState<PrizeTrades>().Counts[CreateKey(id, menuId)] = menu.TradedCount + 1;
        Server.Save<PrizeTrades>();
        Save();
    }

    /// <summary>
    /// User 7, shop 2 and offer 3 give "7 2 3". The spaces keep 1 and 23 apart from 12 and 3.
    /// Stored counts are found only as long as this format stays the same.
    /// </summary>
    private string CreateKey(int shopId, int menuId) => $"{Account.Id} {shopId} {menuId}";
}

/// <summary>How often each user has taken each offer, by the ids of user, shop and offer.</summary>
public class PrizeTrades
{
    public Dictionary<string, int> Counts { get; set; } = [];
}

/// <summary>
/// The id of an offer is its position in the list, starting at 1, and stored counts refer to it.
/// Add new offers at the end of a shop: one inserted in second place would take over the counts of
/// the old offer 2.
/// </summary>
internal static class PrizeOffers
{
    /// <summary>
    /// Returns new objects on each call, which the caller may change.
    /// </summary>
    public static Dictionary<int, PrizeShop> Create() => new[]
    {
        CreateShop(PrizeShop.TOURNAMENT_ID,
            (300, 1, ItemSet.CreateByCardType(4002101, 0, 0, 1)), (800, 1, ItemSet.CreateByCardType(4002201, 0, 0, 1)),
            (60, 0, ItemSet.CreateByCardType(6000101, 0, 0, 1))),
        CreateShop(2,
            (100, 3, ItemSet.CreateByFreeGems(10)), (40, 0, ItemSet.CreateByNotGemsResource(ResourceType.Gold, 1000)),
            (40, 0, ItemSet.CreateByNotGemsResource(ResourceType.Wheat, 1000)), (80, 0, ItemSet.CreateByGeneralResource(50))),
        CreateShop(3,
            (120, 5, ItemSet.CreateByItemBoxItem(ItemBox.CategoryType.EvolutionMaterial, 80000101, 1)),
            (90, 0, ItemSet.CreateByItemBoxItem(ItemBox.CategoryType.BoostBattleTicket, 83000001, 1)),
            (150, 1, ItemSet.CreateByStoreble(DecorationType.StatueTomrel, 1)), (150, 1, ItemSet.CreateByStoreble(DecorationType.StatueBrasko, 1)),
            (500, 1, ItemSet.CreateByStoreble(DecorationType.StatueTomrelGold, 1))),
        // Every player has the first four stamps.
        CreateShop(4, [.. Master<Stamp>.GetList().Skip(4).Select(static stamp => (50, 1, ItemSet.CreateByStamp([stamp.Id])))]),
    }.ToDictionary(static shop => shop.Id);

    /// <param name="offers">Limit: how often each user can take the offer; 0 for any number of times.</param>
    private static PrizeShop CreateShop(int id, params (int Cost, int Limit, ItemSet Items)[] offers) => new()
    {
        Id = id,
        Menus = offers.Select(static (offer, i) => new PrizeShopMenu
        {
            Id = i + 1,
            Priority = i,
            LimitTradeCount = offer.Limit,
            Prize = new Prize { ItemSet = offer.Items },
            Cost = new PrizeResourceCost { Type = ResourceType.TournamentPrizeResource, Value = offer.Cost },
        }).ToDictionary(static menu => menu.Id),
    };
}

/// <summary>Lists packs of gems. They can't be bought on this server.</summary>
public class PaymentHandler : ServiceHandler, PaymentService
{
    /// <summary>
    /// The order matters: the first pack gets id 1, texture GemPack_1 and priority 4, the last one
    /// id 4 and priority 1.
    /// </summary>
    private static readonly (int Amount, int Price)[] packs = [(60, 120), (330, 610), (700, 1220), (1500, 2440)];

    public PurchaseItemLineup GetPurchaseItemLineup() => new()
    {
        NextUpateTimeUtc = TimeService.UtcNow.AddHours(1),
        BaseSettings = packs.Select(static (pack, i) => new PurchaseItemBaseSetting
        {
            Id = i + 1,
            // The client replaces {0} with the name of the gems.
            DisplayName = $"{{0}}{pack.Amount}個",
            TextureName = $"GemPack_{i + 1}",
            Priority = packs.Length - i,
            Price = pack.Price,
            Amount = pack.Amount,
            EndTimestamp = DateTime.MaxValue,
        }).ToDictionary(static pack => pack.Id),
    };
}
