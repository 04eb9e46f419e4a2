using Tovari.Engine;

namespace Tovari;

/// <summary>The stages whose fastest players win prizes, as reported by the server. Without a server, no callback is called.</summary>
public class StageClearTimeRankingPrizeCache
{
    private static readonly TimeSpan requestInterval = TimeSpan.FromHours(1);

    private Dictionary<int, StageClearTimeRankingPrizeHeaderData>? datas;

    /// <summary>
    /// Time at which to request the list again: the next end of a prize period, or an hour after the list arrived if all periods are over.
    /// </summary>
    private DateTime needUpdateTime;

    public static StageClearTimeRankingPrizeCache Instance => World.Current.State<StageClearTimeRankingPrizeCache>();

    /// <param name="callback">Receives the prize periods by stage id. Not called if the request fails.</param>
    public void GetStageList(Action<Dictionary<int, StageClearTimeRankingPrizeHeaderData>> callback)
    {
        if (GameLogicComponent.Instance is not { } session || !session.UseNetwork())
            return;
        if (datas != null && TimeService.GetCurrentServerTime() < needUpdateTime)
        {
            callback(datas);
            return;
        }
        session.WhenAnswered(session.ExecuteCampaignService(new GetStageIdListHasClearTimeRankingPrizeCommand()), prizes =>
        {
            datas = [];
            prizes.ForEach(prize => datas[prize.StageId] = prize);
            RefreshNeedUpdateTime();
            callback(datas);
        });
    }

    /// <param name="callback">Receives the stage's prize period; null if it has none, or if the period hasn't begun yet.</param>
    public void GetStageData(int stageId, Action<StageClearTimeRankingPrizeHeaderData?> callback)
        => GetStageList(stages => callback(stages.GetValueOrDefault(stageId) is { IsReleased: true } prize ? prize : null));

    public void Clear()
    {
        datas = null;
        RefreshNeedUpdateTime();
    }

    public void RefreshNeedUpdateTime()
    {
        var running = datas?.Values.Where(static prize => !prize.IsClosed).Select(static prize => prize.SnapshotTimestamp);
        needUpdateTime = running == null ? DateTime.MinValue : running.DefaultIfEmpty(TimeService.GetCurrentServerTime() + requestInterval).Min();
    }
}
