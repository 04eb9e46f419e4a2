using Tovari.Engine;

namespace Tovari;

/// <summary>Knows the stages whose fastest players win prizes. The server tells them: without the network nobody is called back.</summary>
public class StageClearTimeRankingPrizeCache
{
    private static readonly TimeSpan pause = TimeSpan.FromHours(1);

    private Dictionary<int, StageClearTimeRankingPrizeHeaderData>? datas;

    /// <summary>When the first of the periods that still run ends. While none runs, a new one may begin at any time.</summary>
    private DateTime needUpdateTime;

    public static StageClearTimeRankingPrizeCache Instance => World.Current.State<StageClearTimeRankingPrizeCache>();

    /// <param name="callback">Gets the prizes by stage. Not called when the server gives no answer.</param>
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

    /// <param name="callback">Gets none for a stage without prizes, or before they are shown.</param>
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
        needUpdateTime = running == null ? DateTime.MinValue : running.DefaultIfEmpty(TimeService.GetCurrentServerTime() + pause).Min();
    }
}
