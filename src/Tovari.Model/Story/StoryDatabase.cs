namespace Tovari;

/// <summary>
/// The story scenes that the player has read, and the event scenes that are open to him. The id of a scene combines its category, the id of its
/// story, and whether it is the epilogue.
/// </summary>
public class StoryDatabase : IFlatSerializable<StoryDatabaseData>, IBaseFlatSerializable
{
    // The bits of a scene's id, highest first: 4 for the category, 27 for the id of the story, and 1 that is set for the epilogue.
    private const int CategoryShift = 28;
    private const uint StoryIdMask = (1 << (CategoryShift - 1)) - 1;

    private HashSet<uint> readStoryIds = [];
    private Dictionary<int, AvailableEventStoryDatabase> availableEventStoryIdDict = [];

    public StoryDatabase()
    {
    }

    public StoryDatabase(StoryDatabaseData? data) => Deserialize(data);

    public IReadOnlyCollection<uint> ReadStoryIds => readStoryIds;

    public static uint CreateUniqueId(StoryCategory category, int storyId, bool isEpilogue) =>
        ((uint)category << CategoryShift) | ((uint)storyId << 1) | (isEpilogue ? 1u : 0u);

    public static void ParseUniqueId(uint uniqueId, out StoryCategory category, out int storyId, out bool isEpilogue)
    {
        category = (StoryCategory)(uniqueId >> CategoryShift);
        storyId = (int)((uniqueId >> 1) & StoryIdMask);
        isEpilogue = (uniqueId & 1) != 0;
    }

    public void Read(StoryCategory category, int storyId, bool isEpilogue)
    {
        var id = CreateUniqueId(category, storyId, isEpilogue);
        if (readStoryIds.Add(id))
            LogService.LogWarning($"[READ_STORY] category:{category} storyId:{storyId} isEpilogue:{isEpilogue} id:{id}");
    }

    /// <summary>Marks more scenes as read, for example those of a saved game.</summary>
    public void AddReadStories(IEnumerable<uint> uniqueIds) => readStoryIds.UnionWith(uniqueIds);

    public bool IsRead(StoryCategory category, int storyId, bool isEpilogue) =>
        readStoryIds.Contains(CreateUniqueId(category, storyId, isEpilogue));

    /// <summary>Returns null if no story of the event has opened.</summary>
    public AvailableEventStoryDatabase? GetAvailableEventStoryDatabase(int parentId) => availableEventStoryIdDict.GetValueOrDefault(parentId);

    public bool IsAvailableEventStory(int parentId, int storyId, bool isEpilogue) =>
        GetAvailableEventStoryDatabase(parentId)?.IsContains(CreateUniqueId(StoryCategory.LIMITED, storyId, isEpilogue)) == true;

    /// <summary>Opens a scene. Returns false if it was already open.</summary>
    public bool TryAddAvailableEventStory(int parentId, uint storyId)
    {
        if (!availableEventStoryIdDict.TryGetValue(parentId, out var stories))
            availableEventStoryIdDict[parentId] = stories = new();
        return stories.TryAdd(storyId);
    }

    public Offset<StoryDatabaseData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        VectorOffset read = default, events = default, stories = default;
        if (readStoryIds.Count > 0)
            read = StoryDatabaseData.CreateReadStoryIdsVector(fbb, readStoryIds.ToArray());
        if (availableEventStoryIdDict.Count > 0)
        {
            var lists = FlatArray.Serialize(fbb, availableEventStoryIdDict.Values.ToArray());
            events = StoryDatabaseData.CreateAvailableStoryIdsVector(fbb, availableEventStoryIdDict.Keys.ToArray());
            stories = StoryDatabaseData.CreateAvailableStoryValuesVector(fbb, lists);
        }
        var database = StoryDatabaseData.CreateStoryDatabaseData(fbb, read, events, stories);
        if (finalize)
            StoryDatabaseData.FinishStoryDatabaseDataBuffer(fbb, database);
        return database;
    }

    public void Deserialize(StoryDatabaseData? data)
    {
        readStoryIds = [.. FlatArray.ToNumbers<uint>(data?.GetReadStoryIdsBytes())];
        availableEventStoryIdDict = [];
        for (var i = 0; i < data?.AvailableStoryIdsLength; i++)
        {
            // Skips entries for event 0, which doesn't exist.
            if (data.GetAvailableStoryIds(i) is not 0 and var parentId)
                availableEventStoryIdDict.Add(parentId, new(data.GetAvailableStoryValues(i)));
        }
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
