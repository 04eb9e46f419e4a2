namespace Tovari;

public interface PrizeShopService : Service
{
    PrizeShop GetPrizeShop(int id);

    /// <summary>Trades one for the price.</summary>
    void TradePrize(int id, int menuId);

    PrizeShopCache GetPrizeShopCache();
}
