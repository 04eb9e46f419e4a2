namespace Tovari;

public interface PrizeShopService : Service;
