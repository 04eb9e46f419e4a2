namespace Tovari;

/// <summary>The catalogue of the chapters that are only open for a limited time.</summary>
public class LimitedStoryData : MainStoryData
{
    public const int RELEASE_CASTLE_LEVEL = 1;

    public static LimitedStoryData Instance { get; } = new();

    public override CampaignData.StageCategory Category => CampaignData.StageCategory.LimitedStory;

    public static LimitedStoryChapter? GetCurrentChapter() => GetOpenChapters().FirstOrDefault();

    /// <summary>Returns the open chapters; none if the player's castle is too small. Without a player, the castle isn't checked.</summary>
    public static List<LimitedStoryChapter> GetEnableChapteres(Player? player) =>
        player?.Field.GetCastleLevel() < RELEASE_CASTLE_LEVEL ? [] : GetOpenChapters();

    public override string StageIdToFilename(int id) => $"Masters/LimitedSinglePlayer/{GetStageById(id).areaId}/s{id}.bytes";

    public override int GetNextStageId(int stageId) => GetNeighbourStageId(stageId, 1, false);

    protected override IEnumerable<(IStoryChapter Chapter, DateTime ReleaseDateTime, DateTime? CloseDateTime)> GetChapters() =>
        Master<LimitedStoryChapter>.GetList().Select(static chapter => ((IStoryChapter)chapter, chapter.ReleaseDate, (DateTime?)chapter.CloseDate));

    private static List<LimitedStoryChapter> GetOpenChapters()
    {
        var serverTime = TimeService.GetCurrentServerTime();
        return Master<LimitedStoryChapter>.GetList().FindAll(chapter => chapter.IsOpen(serverTime));
    }
}
