namespace Tovari;

/// <summary>The catalogue of the stories that belong to cards.</summary>
public class SideStoryData : MainStoryData
{
    private Dictionary<int, int> sideStageIdCacheByCardId = [];

    public static SideStoryData Instance { get; } = new();

    public override CampaignData.StageCategory Category => CampaignData.StageCategory.SideStory;

    /// <summary>Returns whether there is a story about the card.</summary>
    public static bool HasSideStory(CardType cardType) => GetSideStoryChapter(cardType) != null;

    /// <summary>Returns the story of the card; null if there is none.</summary>
    public static CampaignData.Area? GetAreaOf(CardType cardType) =>
        GetSideStoryChapter(cardType) is { } chapter ? Instance.CachedAreas.GetValueOrDefault(chapter.Id) : null;

    /// <summary>Returns the card that unlocks the stage.</summary>
    public static CardType GetCardType(CampaignData.Area area, CampaignData.Stage stage) =>
        Master<CardType>.Get(Master<SideStoryChapter>.Get(area.AreaId).SideStries[stage.subId].CardId);

    public static bool IsUnlockStage(Player player, CardType cardType) => IsUnlockStage(player, Instance.GetStageIdByCardType(cardType));

    public static bool IsUnlockStage(Player player, int stageId) =>
        stageId != -1 && GetOpenStages(player, Instance.GetAreaByStageId(stageId)).Exists(stage => stage.id == stageId);

    /// <summary>Returns whether any of the card's stages is open and not cleared, which is the opposite of the method's name.</summary>
    public static bool IsStageCleared(Player player, CardType cardType) =>
        GetSideStoryChapter(cardType) is { } chapter && Instance.CachedAreas.TryGetValue(chapter.Id, out var area)
        && GetOpenStages(player, area).Exists(stage => !player.StageResults.IsStageCleared(stage.id));

    /// <summary>Returns whether any side stage is open and not cleared.</summary>
    public static bool HasNotClearSideStory(Player player) =>
        player.GotCardTypeIdList.Select(static id => Master<CardType>.Get(id).FirstCardType()).Distinct().Any(type => IsStageCleared(player, type));

    public override string StageIdToFilename(int id) => $"Masters/SubSinglePlayer/{GetStageById(id).areaId}/s{id}.bytes";

    public override int GetNextStageId(int stageId) => GetNeighbourStageId(stageId, 1, false);

    public override int GetPrevStageId(int stageId) => GetNeighbourStageId(stageId, -1, false);

    /// <summary>Returns the stage that belongs to exactly this evolution of the card; −1 for none.</summary>
    public int GetStageIdByCardType(CardType cardType) => sideStageIdCacheByCardId.GetValueOrDefault(cardType.Id, -1);

    /// <summary>Returns whether there is an open side stage that the player hasn't tried yet.</summary>
    public bool HasNotPlayStory(Player player) => player.NotPlaySideStageIdList.Count > 0;

    /// <summary>Skips the stories of unknown cards. Also replaces <see cref="sideStageIdCacheByCardId"/> after the last chapter.</summary>
    protected override IEnumerable<(IStoryChapter Chapter, DateTime ReleaseDateTime, DateTime? CloseDateTime)> GetChapters()
    {
        var stageIds = new Dictionary<int, int>();
        foreach (var chapter in Master<SideStoryChapter>.GetList())
        {
            if (Master<CardType>.GetOrDefault(chapter.CardId) is not { } card)
            {
                LogService.LogWarning("Unexpected release condition cardId=" + chapter.CardId);
                continue;
            }
            foreach (var stage in chapter.SideStries)
                stageIds.TryAdd(stage.CardId, stage.Id);
            yield return (chapter, card.GetReleaseDateTime(), null);
        }
        sideStageIdCacheByCardId = stageIds;
    }

    private static SideStoryChapter? GetSideStoryChapter(CardType cardType) =>
        Master<SideStoryChapter>.GetList().Find(chapter => chapter.CardId == cardType.FirstCardTypeId());

    private static List<CampaignData.Stage> GetOpenStages(Player player, CampaignData.Area area) =>
        player.StageResults.GetUnlockStageListForSideStoryStage(area, player.GotCardTypeIdList);
}
