namespace Tovari;

/// <summary>Lists what is sold for real money.</summary>
public interface PaymentService : Service
{
    PurchaseItemLineup GetPurchaseItemLineup();
}
