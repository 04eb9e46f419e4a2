using Tovari.Engine;

namespace Tovari;

/// <summary>The server's current gacha lineup, until it expires. Without a server there is none.</summary>
public class GachaCache
{
    private GachaLineup? lineup;
    private bool isProcessGetLineup;

    public static GachaCache Instance => World.Current.State<GachaCache>();

    public bool CanUseLineupCache => lineup?.NextUpateTime > TimeService.UtcNow;

    public GachaLineup GetLineupCache() => CanUseLineupCache
        ? lineup!
        : throw new InvalidOperationException("'IsNeedUpdateLineupCache' is true. please use 'GetLineup' method.");

    /// <summary>Also stops waiting for a pending request, because its connection has been closed.</summary>
    public void Clear() => (lineup, isProcessGetLineup) = (null, false);

    /// <param name="callback">Never called if the request fails, if an earlier request is still pending, or without a server.</param>
    public void GetLineup(Action<GachaLineup> callback)
    {
        if (CanUseLineupCache)
        {
            callback(lineup!);
            return;
        }
        if (isProcessGetLineup || GameLogicComponent.Instance is not { } session || !session.UseNetwork())
            return;
        isProcessGetLineup = true;
        var answer = session.ExecuteGachaService(new GetGachaLineupCommand())!;
        session.AddFutureBlockingObservers(answer, () =>
        {
            isProcessGetLineup = false;
            if (answer.Exception == null)
                callback(lineup = answer.Result);
        });
    }
}
