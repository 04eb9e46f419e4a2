namespace Tovari;

/// <summary>Lists the items that are sold for real money.</summary>
public interface PaymentService : Service
{
    PurchaseItemLineup GetPurchaseItemLineup();
}
