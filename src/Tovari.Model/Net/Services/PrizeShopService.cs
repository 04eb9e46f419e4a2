namespace Tovari;

public interface PrizeShopService : Service
{
    PrizeShop GetPrizeShop(int id);

    /// <summary>Buys one prize from a shop.</summary>
    void TradePrize(int id, int menuId);

    PrizeShopCache GetPrizeShopCache();
}
