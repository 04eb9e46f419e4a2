namespace Tovari;

/// <summary>The catalogue of the main story. Also determines how far a player has got in it.</summary>
public class SinglePlayerData : MainStoryData
{
    public static SinglePlayerData Instance { get; } = new();

    public override CampaignData.StageCategory Category => CampaignData.StageCategory.SingleStage;

    /// <summary>Returns null for a stage of another story.</summary>
    public static Campaign? GetCampaignByStageId(int stageId) => Instance.GetStageRecord(stageId) as Campaign;

    /// <summary>Returns the stage that unlocks the next castle level; −1 for none. Levels count from 1 here.</summary>
    public int GetUnLockNextCastleLevelStageId(int currentCastleLevel) => Master<CampaignChapter>.GetList()
        .SelectMany(static chapter => chapter.Campaigns).FirstOrDefault(stage => stage.OpenCastleLevel == currentCastleLevel + 1)?.Id ?? -1;

    /// <summary>Returns whether a stage of the main story is marked as new.</summary>
    public bool HasNotPlayStory(Player player) => player.NotPlaySingleStageId != -1;

    public bool IsClearStage(Player player, int areaIndex, int stageIndex) =>
        player.StageResults.IsStageCleared(Areas[areaIndex].Stages[stageIndex].id);

    /// <summary>Returns the furthest stage that is shown to the player; null if there is none.</summary>
    public Campaign? GetLatestStage(Player player) => GetLastShownStage(player, GetShownAreas(player).LastOrDefault());

    public bool IsClearLatestStage(Player player) => GetLatestStage(player) is { } stage && player.StageResults.IsStageCleared(stage.Id);

    public bool IsOpenedLatestStage(Player player) => IsOpened(player, GetLatestStage(player));

    public bool IsClearAreaByAreaIndex(Player player, int areaIndex) => IsClearArea(player, Areas[areaIndex]);

    public bool IsClearArea(Player player, CampaignData.Area area) => player.StageResults.IsStageCleared(area.Stages[^1].id);

    public bool IsOpenedLatestStageByAreaIndex(Player player, int areaIndex) =>
        IsOpened(player, GetLastShownStage(player, GetShownAreas(player)[areaIndex]));

    /// <summary>Returns whether the latest stage is open and new to the player.</summary>
    public bool HasNewMainStage(Player player) => IsOpenedLatestStage(player) && !IsClearLatestStage(player) && HasNotPlayStory(player);

    protected override IEnumerable<(IStoryChapter Chapter, DateTime ReleaseDateTime, DateTime? CloseDateTime)> GetChapters() =>
        Master<CampaignChapter>.GetList().Select(static chapter => ((IStoryChapter)chapter, chapter.ReleaseDateTime, (DateTime?)null));

    private static bool IsOpened(Player player, Campaign? stage) => stage != null && stage.ReleaseCondition?.CheckCondition(player) != false;

    private static Campaign? GetLastShownStage(Player player, CampaignData.Area? area) =>
        area == null ? null : GetCampaignByStageId(player.StageResults.GetShowStageListForSingleStage(area)[^1].id);

    private List<CampaignData.Area> GetShownAreas(Player player) => player.StageResults.GetShowAreaList(this, true);
}
