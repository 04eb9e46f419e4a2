using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Finds the data of a stage. Its id doesn't show which story it belongs to, so the catalogues of all stories are searched.</summary>
public static class AllStoryData
{
    private static readonly MainStoryData[] catalogues =
        [SinglePlayerData.Instance, SideStoryData.Instance, LimitedStoryData.Instance, ScoreEventStoryData.Instance];

    /// <summary>Creates all catalogues. Must be called after the masters were loaded.</summary>
    public static void CreateAll()
    {
        Array.ForEach(catalogues, static catalogue => catalogue.CreateStoryData());
        Wrapper.Add<RaidBossEventStoryData>();
    }

    /// <summary>Returns whether the stage exists. The stages of past events may have been removed.</summary>
    public static bool Exists(int stageId) => FindStoryData(stageId) != null;

    public static CampaignData.StageCategory GetCategory(int stageId) => GetStoryData(stageId).Category;

    public static MainStoryData GetStoryData(int stageNum) =>
        FindStoryData(stageNum) ?? throw new KeyNotFoundException("ステージカテゴリーが見つかりません id:" + stageNum);

    /// <summary>Returns all areas of the story that the stage belongs to.</summary>
    public static List<CampaignData.Area> GetAreas(int stageNum) => GetStoryData(stageNum).Areas;

    public static string StageIdToFilename(int id) => GetStoryData(id).StageIdToFilename(id);

    public static CampaignData.Area GetAreaByStageId(int stageNum) => GetStoryData(stageNum).GetAreaByStageId(stageNum);

    public static CampaignData.Stage GetStageById(int stageNum) => GetStoryData(stageNum).GetStageById(stageNum);

    /// <summary>Returns the set of masters from which the buildings of the stage are taken.</summary>
    public static MapElementMasterType GetMapElementMasterTypeByStageId(int stageId) =>
        GetStoryData(stageId).GetStageRecord(stageId)?.MapElementMasterType ?? throw new KeyNotFoundException("対応するステージが見つかりません");

    private static MainStoryData? FindStoryData(int stageId) =>
        Array.Find(catalogues, catalogue => catalogue.CachedStages.ContainsKey(stageId)) ?? (Wrapper.TryGetStoryData(stageId, out var extra) ? extra : null);

    /// <summary>Further catalogues, at most one for each category. At present, only that of the raid boss events.</summary>
    public static class Wrapper
    {
        private static Dictionary<CampaignData.StageCategory, MainStoryData> dictionary = [];

        /// <summary>
        /// Creates a catalogue, which replaces the one of the same category. The dictionary is replaced rather than changed, because another
        /// session may be reading it.
        /// </summary>
        public static void Add<T>() where T : MainStoryData, new()
        {
            var catalogue = new T();
            catalogue.CreateStoryData();
            dictionary = new(dictionary) { [catalogue.Category] = catalogue };
        }

        public static T? Get<T>() where T : MainStoryData => dictionary.Values.OfType<T>().FirstOrDefault();

        public static void Clear() => dictionary = [];

        public static bool TryGetStoryData(int stageId, out MainStoryData? mainStoryData)
        {
            mainStoryData = dictionary.Values.FirstOrDefault(catalogue => catalogue.CachedStages.ContainsKey(stageId));
            return mainStoryData != null;
        }

        /// <summary>Returns the events of these catalogues that the player can see now, even if they have already ended.</summary>
        public static Dictionary<CampaignData.StageCategory, IEnumerable<IEventMaster>> GetReleasedList(Player player)
        {
            var released = new Dictionary<CampaignData.StageCategory, IEnumerable<IEventMaster>>();
            foreach (var (category, catalogue) in dictionary)
            {
                if (catalogue.GetReleasedList(player)?.ToList() is { Count: > 0 } events)
                    released.Add(category, events);
            }
            return released;
        }

        /// <summary>Returns the events of these catalogues that the attack menu lists.</summary>
        public static IEnumerable<ScrollItemInfo> GetScrollItemInfoList(Player player) =>
            dictionary.Values.SelectMany(catalogue => catalogue.GetScrollItemInfoList(player));

        public static bool HasReleasedList(Player player) => GetReleasedList(player).Count > 0;
    }
}
