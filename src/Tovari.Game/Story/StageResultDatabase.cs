namespace Tovari;

/// <summary>How the player did in the stages of the stories.</summary>
public partial class StageResultDatabase
{
    private readonly Dictionary<int, CampaignData.StageResults> dict = [];

    public CampaignData.StageResults GetResult(int stageId) => dict.GetValueOrDefault(stageId);

    public bool IsStageCleared(int stageId) => GetResult(stageId).IsCleard;

    /// <summary>Keeps the best of each. Times count with three stars, once the chapter's rewards for them are open.</summary>
    public void UpdateResult(int stageId, CampaignData.StageResults result, DateTime releaseCheckDateTime)
    {
        var time = result.stars == BattleResult.MAX_STARS && ClearTimeReward.IsReleased(stageId, releaseCheckDateTime) ? result.clearTime : null;
        var old = GetResult(stageId);
        dict[stageId] = new(Math.Max(old.stars, result.stars), old.clearTime is { } known && !(time < known) ? known : time);
    }
}
