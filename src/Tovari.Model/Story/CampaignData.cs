namespace Tovari;

/// <summary>Types and constants for the stages of all stories.</summary>
public static class CampaignData
{
    public const int STARS_PER_STAGE = 3;

    /// <summary>The resources that can be won in a stage, in addition to its rewards.</summary>
    public static readonly ResourceType[] RESOURCE_LIST = UserResources.STORAGE_RESOURCE_TYPES;

    /// <summary>The kind of story or battle that a stage belongs to.</summary>
    public enum StageCategory : byte
    {
        SingleStage,
        SideStory,
        Tutorial,
        League,
        LimitedStory,
        ScoreEvent,
        RaidBossEvent,
    }

    /// <param name="subId">The stage's position in its area, from 0.</param>
    public readonly record struct Stage(int id, int areaId, int subId, string name, StageCategory stageCategory);

    /// <param name="stars">0 for a stage that isn't cleared.</param>
    /// <param name="clearTime">
    /// The duration of a battle in frames; in saved results, that of the fastest victory that counts. Null for none.
    /// </param>
    public readonly record struct StageResults(int stars, int? clearTime)
    {
        public bool IsCleard => stars > 0;
    }

    /// <summary>A chapter or an event, with its stages.</summary>
    public class Area(int areaId, string name, List<Stage> stages, DateTime releaseDateTime, DateTime? closeDateTime)
    {
        public int AreaId { get; } = areaId;

        public string Name { get; } = name;

        public List<Stage> Stages { get; } = stages;

        public DateTime ReleaseDateTime { get; } = releaseDateTime;

        /// <summary>Null for an area that never closes.</summary>
        public DateTime? CloseDateTime { get; } = closeDateTime;

        public int GetMaxStars() => Stages.Count * STARS_PER_STAGE;

        /// <summary>Returns whether the area has opened. Also true after it has closed.</summary>
        public bool GetIsReleased(DateTime serverTime) => ReleaseDateTime <= serverTime;

        public bool GetIsReleased() => GetIsReleased(TimeService.GetCurrentServerTime());
    }

    /// <summary>The selected stage, with data for its battle and for the return to its map.</summary>
    public class PlaySingleStageInfo(Stage stage, List<int> gotCardIdList, Card? selectedCard, StageResults stageResults)
    {
        public Stage Stage { get; set; } = stage;

        public List<int> GotCardIdList { get; set; } = gotCardIdList;

        public Card? SelectedCard { get; set; } = selectedCard;

        /// <summary>The results before the battle.</summary>
        public StageResults StageResults { get; set; } = stageResults;
    }

    /// <summary>The player's results in the stages of all stories.</summary>
    public class StageResultDatabase : IFlatSerializable<StageResultDatabaseData>, IBaseFlatSerializable
    {
        private Dictionary<int, StageResults> dict = [];

        public StageResultDatabase()
        {
        }

        public StageResultDatabase(StageResultDatabaseData? data) => Deserialize(data);

        public StageResults GetResult(int stageId) => dict.GetValueOrDefault(stageId);

        public bool IsStageCleared(int stageId) => GetResult(stageId).IsCleard;

        /// <summary>
        /// Stores the stars and the time of a result, each only if it is better than before. Times only count with all stars, and only after the
        /// chapter's rewards for clear times were released.
        /// </summary>
        public void UpdateResult(int stageId, StageResults result, DateTime releaseCheckDateTime)
        {
            var countsTime = result.stars >= STARS_PER_STAGE && ClearTimeReward.IsReleased(stageId, releaseCheckDateTime);
            var time = countsTime ? result.clearTime : null;
            var best = GetResult(stageId);
            var isFaster = best.clearTime == null || time < best.clearTime;
            dict[stageId] = new StageResults(Math.Max(best.stars, result.stars), isFaster ? time : best.clearTime);
        }

        public void Overwrite(int stageId, StageResults result) => dict[stageId] = result;

        public void ResetClearTimes() =>
            dict = dict.ToDictionary(static entry => entry.Key, static entry => entry.Value with { clearTime = null });

        public bool IsAreaCleared(MainStoryData data, int areaId) =>
            data.CachedAreas.TryGetValue(areaId, out var area) && area.Stages.TrueForAll(stage => IsStageCleared(stage.id));

        public int GetAreaStars(MainStoryData data, int areaId) =>
            data.CachedAreas.GetValueOrDefault(areaId)?.Stages.Sum(stage => GetResult(stage.id).stars) ?? 0;

        public int GetClearedCount(MainStoryData data) => data.CachedStages.Keys.Count(IsStageCleared);

        public int GetTotalStars(MainStoryData data) => data.CachedStages.Keys.Sum(stageId => GetResult(stageId).stars);

        /// <summary>
        /// Returns the areas that are shown. The list ends before the first area that has no stages or isn't released yet. If
        /// <paramref name="checkCleared"/> is set, it also ends after the first area that isn't cleared.
        /// </summary>
        public List<Area> GetShowAreaList(MainStoryData data, bool checkCleared)
        {
            var serverTime = TimeService.GetCurrentServerTime();
            return [.. data.Areas.TakeWhile((area, i) => area.Stages.Count > 0 && area.GetIsReleased(serverTime)
                && (!checkCleared || i == 0 || IsAreaCleared(data, data.Areas[i - 1].AreaId)))];
        }

        /// <summary>Returns the cleared stages and the next one.</summary>
        public List<Stage> GetShowStageListForSingleStage(Area area) => [.. area.Stages.TakeWhile((_, i) => IsStageReached(area, i))];

        /// <summary>Returns the cleared stages and the next one. The list ends before the first stage for which the player lacks buildings.</summary>
        public List<Stage> GetUnlockedStageListForSingleStage(Player player, Area area) =>
            [.. area.Stages.TakeWhile((stage, i) => IsStageReached(area, i)
                && SinglePlayerData.GetCampaignByStageId(stage.id)?.ReleaseCondition?.CheckCondition(player) != false)];

        /// <summary>
        /// Returns the stages that the given cards unlock and whose previous stage is cleared. A card also unlocks all stages before its own, even if
        /// their cards are missing.
        /// </summary>
        public List<Stage> GetUnlockStageListForSideStoryStage(Area area, List<int> gotCardIdList)
        {
            var stories = Master<SideStoryChapter>.Get(area.AreaId).SideStries;
            var last = stories.FindLastIndex(story => gotCardIdList.Contains(story.CardId));
            return [.. area.Stages.Take(last + 1).Where((_, i) => IsStageReached(area, i))];
        }

        public List<Area> GetUnlockAreaListForSideStoryStage(MainStoryData data, List<int> gotCardIdList) =>
            data.Areas.FindAll(area => GetUnlockStageListForSideStoryStage(area, gotCardIdList).Count > 0);

        /// <summary>Writes nothing if no stage has a star.</summary>
        public Offset<StageResultDatabaseData> Serialize(FlatBufferBuilder fbb, bool finalize)
        {
            if (finalize)
                throw new NoIdentifierException();
            var cleared = dict.Where(static entry => entry.Value.IsCleard).ToArray();
            if (cleared.Length == 0)
                return default;
            return StageResultDatabaseData.CreateStageResultDatabaseData(
                fbb,
                StageResultDatabaseData.CreateIdsVector(fbb, Array.ConvertAll(cleared, static entry => entry.Key)),
                StageResultDatabaseData.CreateStarsVector(fbb, Array.ConvertAll(cleared, static entry => (byte)(entry.Value.stars - 1))),
                StageResultDatabaseData.CreateClearTimesVector(fbb, Array.ConvertAll(cleared, static entry => entry.Value.clearTime ?? 0)));
        }

        public void Deserialize(StageResultDatabaseData? data)
        {
            dict = [];
            for (var i = 0; i < data?.IdsLength; i++)
            {
                var time = data.GetClearTimes(i);
                dict.Add(data.GetIds(i), new StageResults(data.GetStars(i) + 1, time == 0 ? null : time));
            }
        }

        public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

        private bool IsStageReached(Area area, int stageIndex) => stageIndex == 0 || IsStageCleared(area.Stages[stageIndex - 1].id);
    }
}
