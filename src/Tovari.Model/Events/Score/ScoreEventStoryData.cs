namespace Tovari;

/// <summary>The catalogue of score events and their stages.</summary>
public class ScoreEventStoryData : MainStoryData
{
    public const int RELEASE_CASTLE_LEVEL = 1;

    public static ScoreEventStoryData Instance { get; } = new();

    public override CampaignData.StageCategory Category => CampaignData.StageCategory.ScoreEvent;

    /// <summary>False, because the player pays for a whole course, not for each battle.</summary>
    public override bool IsNeedBattleCost => false;

    /// <summary>Returns the events shown now; none if the player's castle is too small. Without a player, the castle isn't checked.</summary>
    public static List<ScoreEventStoryChapter> GetEnableChapteres(Player? player) =>
        player?.Field.GetCastleLevel() < RELEASE_CASTLE_LEVEL ? [] : Master<ScoreEventStoryChapter>.GetList().FindAll(static chapter => chapter.IsReleased());

    /// <summary>
    /// Returns the event that can be played now; null if there is none or the player's castle is too small. Without a player, the castle isn't
    /// checked.
    /// </summary>
    /// <param name="eventId">The only event to consider; null for any.</param>
    public static ScoreEventStoryChapter? GetPlayableChapter(Player? player, int? eventId = null) => player?.Field.GetCastleLevel() <= 0
        ? null
        : Master<ScoreEventStoryChapter>.GetList().Find(chapter => chapter.Id == (eventId ?? chapter.Id) && chapter.IsPlayable());

    public override string StageIdToFilename(int id) => $"Masters/ScoreEventPlayer/{GetStageById(id).areaId}/s{id}.bytes";

    /// <summary>Returns the next stage of the course; −1 after the last one.</summary>
    public override int GetNextStageId(int stageId) =>
        GetStageById(stageId).subId % ScoreEventStoryChapter.STAGE_COUNT == ScoreEventStoryChapter.STAGE_COUNT - 1
            ? -1
            : GetNeighbourStageId(stageId, 1, crossesAreas: false);

    protected override IEnumerable<(IStoryChapter Chapter, DateTime ReleaseDateTime, DateTime? CloseDateTime)> GetChapters() =>
        Master<ScoreEventStoryChapter>.GetList().Select(static chapter => ((IStoryChapter)chapter, chapter.ReleaseDate, (DateTime?)chapter.CloseDate));
}
