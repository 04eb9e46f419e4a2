using Tovari.Engine;

namespace Tovari;

/// <summary>What the server offers to draw, until the time that it set. Without a server there is nothing.</summary>
public class GachaCache
{
    private GachaLineup? lineup;
    private bool isProcessGetLineup;

    public static GachaCache Instance => World.Current.State<GachaCache>();

    public bool CanUseLineupCache => lineup?.NextUpateTime > TimeService.UtcNow;

    public GachaLineup GetLineupCache() => CanUseLineupCache
        ? lineup!
        : throw new InvalidOperationException("'IsNeedUpdateLineupCache' is true. please use 'GetLineup' method.");

    /// <summary>Forgets also a request that nobody will answer any more.</summary>
    public void Clear() => (lineup, isProcessGetLineup) = (null, false);

    /// <param name="callback">Never runs when the server fails, or while somebody else's request is on its way.</param>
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
