using Tovari.Engine;

namespace Tovari;

/// <summary>The gem packs of the server, including those that aren't on sale now. The cache expires at a time that the server sets.</summary>
public class PurchaseItemCache
{
    private PurchaseItemLineup? lineup;

    public static PurchaseItemCache Instance => World.Current.State<PurchaseItemCache>();

    /// <summary>Loads the lineup before the player needs it.</summary>
    public void Create() => GetLineup(static _ => { });

    public void Clear() => lineup = null;

    /// <param name="callback">Not called without a server or after an error.</param>
    public void GetLineup(Action<PurchaseItemLineup> callback)
    {
        if (lineup?.NextUpateTimeUtc > TimeService.UtcNow)
        {
            callback(lineup);
            return;
        }
        if (GameLogicComponent.Instance is { } session && session.UseNetwork())
            session.WhenAnswered(session.ExecutePaymentService(new GetPurchaseItemLineupCommand()), answer => callback(lineup = answer));
    }
}
