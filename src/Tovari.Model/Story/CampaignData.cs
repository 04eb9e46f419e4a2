namespace Tovari;

/// <summary>What the catalogues of all stories are made of.</summary>
public static partial class CampaignData
{
    public const int STARS_PER_STAGE = 3;

    /// <summary>What a stage has to offer besides its rewards.</summary>
    public static readonly ResourceType[] RESOURCE_LIST = UserResources.STORAGE_RESOURCE_TYPES;

    /// <summary>The catalogue that holds a stage.</summary>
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

    /// <param name="subId">The stage's place in its area, from 0.</param>
    public readonly record struct Stage(int id, int areaId, int subId, string name, StageCategory stageCategory);

    /// <param name="stars">0 for a stage that isn't cleared.</param>
    /// <param name="clearTime">The fastest win in frames; null when no time counts.</param>
    public readonly record struct StageResults(int stars, int? clearTime)
    {
        public bool IsCleard => stars > 0;
    }

    /// <summary>A chapter with its stages in the order of play.</summary>
    public class Area(int areaId, string name, List<Stage> stages, DateTime releaseDateTime, DateTime? closeDateTime)
    {
        public int AreaId { get; } = areaId;

        public string Name { get; } = name;

        public List<Stage> Stages { get; } = stages;

        public DateTime ReleaseDateTime { get; } = releaseDateTime;

        /// <summary>Null for an area that never closes.</summary>
        public DateTime? CloseDateTime { get; } = closeDateTime;

        public int GetMaxStars() => Stages.Count * STARS_PER_STAGE;

        /// <summary>Also true after it has closed.</summary>
        public bool GetIsReleased(DateTime serverTime) => ReleaseDateTime <= serverTime;

        public bool GetIsReleased() => GetIsReleased(TimeService.GetCurrentServerTime());
    }

    /// <summary>What the battle on a stage starts with.</summary>
    public class PlaySingleStageInfo(Stage stage, List<int> gotCardIdList, Card? selectedCard, StageResults stageResults)
    {
        public Stage Stage { get; set; } = stage;

        public List<int> GotCardIdList { get; set; } = gotCardIdList;

        public Card? SelectedCard { get; set; } = selectedCard;

        /// <summary>From before the battle.</summary>
        public StageResults StageResults { get; set; } = stageResults;
    }
}
