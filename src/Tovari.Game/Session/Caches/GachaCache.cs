using Tovari.Engine;

namespace Tovari;

/// <summary>The server's current gacha lineup, until it expires. Without a server there is none.</summary>
public class GachaCache
{
    private GachaLineup? lineup;
    private IFunctionFuture<GachaLineup>? pendingAnswer;

    public static GachaCache Instance => World.Current.State<GachaCache>();

    public bool CanUseLineupCache => lineup?.NextUpateTime > TimeService.UtcNow;

    public GachaLineup GetLineupCache() => CanUseLineupCache
        ? lineup!
        : throw new InvalidOperationException("'IsNeedUpdateLineupCache' is true. please use 'GetLineup' method.");

    /// <summary>Also stops waiting for a pending request, because its connection has been closed.</summary>
    public void Clear() => (lineup, pendingAnswer) = (null, null);

    /// <param name="callback">Never called if the request fails or without a server.</param>
    /// <param name="isBlocking">Whether the player has to wait for the answer.</param>
    public void GetLineup(Action<GachaLineup> callback, bool isBlocking = true)
    {
        if (CanUseLineupCache)
        {
            callback(lineup!);
            return;
        }
        if (GameLogicComponent.Instance is not { } session || !session.UseNetwork())
            return;
        var answer = pendingAnswer ??= session.ExecuteGachaService(new GetGachaLineupCommand())!;
        if (isBlocking)
            session.AddFutureBlockingObservers(answer, OnAnswered);
        else
            session.AddFutureObservers(answer, OnAnswered);

        void OnAnswered()
        {
            pendingAnswer = null;
            if (answer.Exception == null)
                callback(lineup = answer.Result);
        }
    }
}
