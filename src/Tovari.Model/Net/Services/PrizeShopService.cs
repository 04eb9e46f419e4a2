namespace Tovari;

public interface PrizeShopService : Service
{
    PrizeShop GetPrizeShop(int id);

    /// <summary>Buys one piece of the item.</summary>
    void TradePrize(int id, int menuId);

    PrizeShopCache GetPrizeShopCache();
}
