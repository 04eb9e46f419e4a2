using Tovari.Engine;

namespace Tovari;

/// <summary>The packs of gems that the server sells, until the time that it set.</summary>
public class PurchaseItemCache
{
    private PurchaseItemLineup? lineup;

    public static PurchaseItemCache Instance => World.Current.State<PurchaseItemCache>();

    /// <summary>Asks for them before the player does.</summary>
    public void Create() => GetLineup(static _ => { });

    public void Clear() => lineup = null;

    /// <param name="callback">Never runs without a server, or when it fails.</param>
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
