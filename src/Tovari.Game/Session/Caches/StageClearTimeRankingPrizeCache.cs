namespace Tovari;

/// <summary>Knows the stages whose fastest players win prizes. The server tells them: without the network nobody is called back.</summary>
public class StageClearTimeRankingPrizeCache
{
    public static StageClearTimeRankingPrizeCache Instance { get; } = new();

    /// <param name="callback">Gets the prizes by stage.</param>
    public void GetStageList(Action<Dictionary<int, StageClearTimeRankingPrizeHeaderData>> callback)
    {
        if (GameLogicComponent.Instance?.UseNetwork() == true)
            throw new NotImplementedException();
    }

    /// <param name="callback">Gets none for a stage without prizes, or before they are shown.</param>
    public void GetStageData(int stageId, Action<StageClearTimeRankingPrizeHeaderData?> callback) => GetStageList(stages =>
        callback(stages.GetValueOrDefault(stageId) is { } prize && prize.DisplayStartTimestamp <= TimeService.GetCurrentServerTime() ? prize : null));
}
