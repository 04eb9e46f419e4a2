namespace Tovari;

/// <summary>The catalogue of score events: each is an area with the stages of all its courses.</summary>
public class ScoreEventStoryData : MainStoryData
{
    public const int RELEASE_CASTLE_LEVEL = 1;

    public static ScoreEventStoryData Instance { get; } = new();

    public override CampaignData.StageCategory Category => CampaignData.StageCategory.ScoreEvent;

    /// <summary>A course is paid for as a whole.</summary>
    public override bool IsNeedBattleCost => false;

    /// <summary>The events that are open, unless the player's castle is too small. Without a player that isn't asked.</summary>
    public static List<ScoreEventStoryChapter> GetEnableChapteres(Player? player) =>
        player?.Field.GetCastleLevel() < RELEASE_CASTLE_LEVEL ? [] : Master<ScoreEventStoryChapter>.GetList().FindAll(static chapter => chapter.IsReleased());

    /// <summary>The event that can be played now; null for none.</summary>
    /// <param name="eventId">This one, and no other that is open at the same time; null for any.</param>
    /// <inheritdoc cref="GetEnableChapteres"/>
    public static ScoreEventStoryChapter? GetPlayableChapter(Player? player, int? eventId = null) => player?.Field.GetCastleLevel() <= 0
        ? null
        : Master<ScoreEventStoryChapter>.GetList().Find(chapter => chapter.Id == (eventId ?? chapter.Id) && chapter.IsPlayable());

    public override string StageIdToFilename(int id) => $"Masters/ScoreEventPlayer/{GetStageById(id).areaId}/s{id}.bytes";

    /// <summary>The next one of the course; −1 after its last.</summary>
    public override int GetNextStageId(int stageId) =>
        GetStageById(stageId).subId % ScoreEventStoryChapter.STAGE_COUNT == ScoreEventStoryChapter.STAGE_COUNT - 1
            ? -1
            : GetNeighbour(stageId, 1, crossesAreas: false);

    protected override IEnumerable<(IStoryChapter Chapter, DateTime ReleaseDateTime, DateTime? CloseDateTime)> GetChapters() =>
        Master<ScoreEventStoryChapter>.GetList().Select(static chapter => ((IStoryChapter)chapter, chapter.ReleaseDate, (DateTime?)chapter.CloseDate));
}
