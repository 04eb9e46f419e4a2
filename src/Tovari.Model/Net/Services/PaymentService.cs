namespace Tovari;

/// <summary>What is sold for money.</summary>
public interface PaymentService : Service
{
    PurchaseItemLineup GetPurchaseItemLineup();
}
