namespace Tovari;

/// <summary>The stages of one kind of story by areas, made of its chapters. <see cref="AllStoryData"/> knows all catalogues.</summary>
public abstract class MainStoryData
{
    private const int NONE = -1;

    private readonly Dictionary<int, IStoryStage> records = [];
    private readonly Dictionary<int, IStoryChapter> chapters = [];

    /// <summary>By id.</summary>
    public List<CampaignData.Area> Areas { get; private set; } = [];

    public Dictionary<int, CampaignData.Stage> CachedStages { get; } = [];

    public Dictionary<int, CampaignData.Area> CachedAreas { get; } = [];

    public abstract CampaignData.StageCategory Category { get; }

    /// <summary>Whether the battles cost what the team does.</summary>
    public virtual bool IsNeedBattleCost => true;

    public static string TutorialIdToFilename(int id) => $"Stories/Tutorial/s{id}.bytes";

    /// <summary>Makes the catalogue anew of the present masters.</summary>
    public void CreateStoryData()
    {
        records.Clear();
        chapters.Clear();
        CachedStages.Clear();
        CachedAreas.Clear();
        CreateAreas();
        Areas = [.. CachedAreas.Values.OrderBy(static area => area.AreaId)];
    }

    /// <summary>The file with the base to attack.</summary>
    public virtual string StageIdToFilename(int id) => $"Masters/SinglePlayer/s{id}.bytes";

    public CampaignData.Stage GetStageById(int stageId) => CachedStages.TryGetValue(stageId, out var stage)
        ? stage
        : throw new KeyNotFoundException($"Unknown stageId: {stageId}, {Category}");

    public CampaignData.Area GetAreaById(int areaId) =>
        CachedAreas.GetValueOrDefault(areaId) ?? throw new KeyNotFoundException($"Unknown areaId: {areaId}");

    public CampaignData.Area GetAreaByStageId(int stageId) => GetAreaById(GetStageById(stageId).areaId);

    /// <summary>Null for a stage that this catalogue lacks.</summary>
    public IStoryStage? GetRecord(int stageId) => records.GetValueOrDefault(stageId);

    /// <inheritdoc cref="GetRecord"/>
    public IStoryChapter? GetChapter(int stageId) => chapters.GetValueOrDefault(stageId);

    public int GetMaxStars() => Areas.Sum(static area => area.GetMaxStars());

    /// <summary>The next stage, also of the next area if that is there; −1 for none.</summary>
    public virtual int GetNextStageId(int stageId) => GetNeighbour(stageId, 1, true);

    /// <inheritdoc cref="GetNextStageId"/>
    public virtual int GetPrevStageId(int stageId) => GetNeighbour(stageId, -1, true);

    /// <summary>The events that the player can take part in now; null for a story that has none.</summary>
    public virtual IEnumerable<IEventMaster>? GetReleasedList(Player player) => null;

    /// <summary>The events that the attack menu lists now.</summary>
    public virtual IEnumerable<ScrollItemInfo> GetScrollItemInfoList(Player player) => [];

    protected abstract void CreateAreas();

    protected void AddArea(IStoryChapter chapter, DateTime releaseDateTime, DateTime? closeDateTime)
    {
        var stages = new List<CampaignData.Stage>();
        foreach (var record in chapter.Stages)
        {
            var stage = new CampaignData.Stage(record.Id, chapter.Id, stages.Count, record.Title, Category);
            stages.Add(stage);
            CachedStages.Add(record.Id, stage);
            records.Add(record.Id, record);
            chapters.Add(record.Id, chapter);
        }
        CachedAreas.Add(chapter.Id, new(chapter.Id, chapter.Title, stages, releaseDateTime, closeDateTime));
    }

    /// <param name="step">1 or −1.</param>
    protected int GetNeighbour(int stageId, int step, bool crossesAreas)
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
