namespace Tovari;

public interface PrizeShopService : Service
{
    PrizeShop GetPrizeShop(int id);

    /// <summary>Buys the prize of one offer once.</summary>
    void TradePrize(int id, int menuId);

    PrizeShopCache GetPrizeShopCache();
}
