namespace Tovari;

/// <summary>The catalogue of the chapters and stages of one kind of story. <see cref="AllStoryData"/> has all catalogues.</summary>
public abstract class MainStoryData
{
    private const int NONE = -1;

    private Dictionary<int, IStoryStage> records = [];
    private Dictionary<int, IStoryChapter> chaptersByStageId = [];

    /// <summary>Sorted by id.</summary>
    public List<CampaignData.Area> Areas { get; private set; } = [];

    public Dictionary<int, CampaignData.Stage> CachedStages { get; private set; } = [];

    public Dictionary<int, CampaignData.Area> CachedAreas { get; private set; } = [];

    public abstract CampaignData.StageCategory Category { get; }

    /// <summary>Whether the player pays wheat for his team in each battle.</summary>
    public virtual bool IsNeedBattleCost => true;

    public static string TutorialIdToFilename(int id) => $"Stories/Tutorial/s{id}.bytes";

    /// <summary>
    /// Creates the catalogue from the current masters. The collections are replaced rather than changed, because another session may be
    /// reading them.
    /// </summary>
    public void CreateStoryData()
    {
        var (newRecords, newChapters) = (new Dictionary<int, IStoryStage>(), new Dictionary<int, IStoryChapter>());
        var (newStages, newAreas) = (new Dictionary<int, CampaignData.Stage>(), new Dictionary<int, CampaignData.Area>());
        foreach (var (chapter, releaseDateTime, closeDateTime) in GetChapters())
        {
            var stages = new List<CampaignData.Stage>();
            foreach (var record in chapter.Stages)
            {
                var stage = new CampaignData.Stage(record.Id, chapter.Id, stages.Count, record.Title, Category);
                stages.Add(stage);
                newStages.Add(record.Id, stage);
                newRecords.Add(record.Id, record);
                newChapters.Add(record.Id, chapter);
            }
            newAreas.Add(chapter.Id, new(chapter.Id, chapter.Title, stages, releaseDateTime, closeDateTime));
        }
        (records, chaptersByStageId, CachedStages, CachedAreas) = (newRecords, newChapters, newStages, newAreas);
        Areas = [.. newAreas.Values.OrderBy(static area => area.AreaId)];
    }

    /// <summary>Returns the path of the file with the base to attack.</summary>
    public virtual string StageIdToFilename(int id) => $"Masters/SinglePlayer/s{id}.bytes";

    public CampaignData.Stage GetStageById(int stageId) => CachedStages.TryGetValue(stageId, out var stage)
        ? stage
        : throw new KeyNotFoundException($"Unknown stageId: {stageId}, {Category}");

    public CampaignData.Area GetAreaById(int areaId) =>
        CachedAreas.GetValueOrDefault(areaId) ?? throw new KeyNotFoundException($"Unknown areaId: {areaId}");

    public CampaignData.Area GetAreaByStageId(int stageId) => GetAreaById(GetStageById(stageId).areaId);

    /// <summary>Returns null if the stage isn't in this catalogue.</summary>
    public IStoryStage? GetStageRecord(int stageId) => records.GetValueOrDefault(stageId);

    /// <inheritdoc cref="GetStageRecord"/>
    public IStoryChapter? GetChapterByStageId(int stageId) => chaptersByStageId.GetValueOrDefault(stageId);

    public int GetMaxStars() => Areas.Sum(static area => area.GetMaxStars());

    /// <summary>Returns the id of the next stage; −1 for none. Only the main story continues in the next area, if that is released.</summary>
    public virtual int GetNextStageId(int stageId) => GetNeighbourStageId(stageId, 1, true);

    /// <summary>Returns the id of the previous stage, which can be in the previous area; −1 for none.</summary>
    public virtual int GetPrevStageId(int stageId) => GetNeighbourStageId(stageId, -1, true);

    /// <summary>Returns the raid boss events that are shown now. Null in other catalogues, or if the player can't take part.</summary>
    public virtual IEnumerable<IEventMaster>? GetReleasedList(Player player) => null;

    /// <summary>Returns the raid boss events for the attack menu. Empty in other catalogues.</summary>
    public virtual IEnumerable<ScrollItemInfo> GetScrollItemInfoList(Player player) => [];

    /// <summary>Returns the chapters with the time in which each is open. The end is null for a chapter that doesn't close.</summary>
    protected abstract IEnumerable<(IStoryChapter Chapter, DateTime ReleaseDateTime, DateTime? CloseDateTime)> GetChapters();

    /// <param name="step">1 or −1.</param>
    protected int GetNeighbourStageId(int stageId, int step, bool crossesAreas)
    {
        var stage = GetStageById(stageId);
        var stages = GetAreaById(stage.areaId).Stages;
        var index = stage.subId + step;
        if (index >= 0 && index < stages.Count)
            return stages[index].id;
        if (!crossesAreas || CachedAreas.GetValueOrDefault(stage.areaId + step) is not { Stages.Count: > 0 } area || !area.GetIsReleased())
            return NONE;
        return (step > 0 ? area.Stages[0] : area.Stages[^1]).id;
    }
}
