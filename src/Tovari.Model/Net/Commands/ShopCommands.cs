namespace Tovari;

[WireType]
public class GetPurchaseItemLineupCommand : ServiceFunctionCommand<PurchaseItemLineup, PaymentService>
{
    public override PurchaseItemLineup Execute(PaymentService service) => service.GetPurchaseItemLineup();
}

[WireType]
public class GetPrizeShopCommand : ServiceFunctionCommand<PrizeShopCache, PrizeShopService>
{
    public override PrizeShopCache Execute(PrizeShopService service) => service.GetPrizeShopCache();
}

[WireType]
public class TradePrizeCommand(int shopId, int menuId) : ServiceFunctionCommand<int, PrizeShopService>
{
    private readonly int shopId = shopId;
    private readonly int menuId = menuId;

    public override int Execute(PrizeShopService service)
    {
        service.TradePrize(shopId, menuId);
        return 0;
    }
}

/// <summary>Stores the year and month of the player's birth, which he must enter before he can open the gem shop.</summary>
/// <returns>The date that the server has stored; null if it has stored none.</returns>
[WireType]
public class SetBirthDateCommand(int birthYear, int birthMonth) : ServiceFunctionCommand<DateTime?, PlayerService>
{
    private readonly int birthYear = birthYear;
    private readonly int birthMonth = birthMonth;

    public override DateTime? Execute(PlayerService service) => service.SetBirthDate(birthYear, birthMonth);
}
