using Newtonsoft.Json;

namespace Tovari;

/// <summary>A chapter that is only open for a limited time.</summary>
[WireType]
public class LimitedStoryChapter : IStoryChapter
{
    public int Id { get; set; }

    public string Title { get; set; } = "";

    public List<LimitedStory> LimitedStories { get; set; } = [];

    public DateTime ReleaseDate { get; set; }

    /// <summary>The first moment at which the chapter is closed.</summary>
    public DateTime CloseDate { get; set; }

    public DateTime ClearTimeRewardReleaseDateTime { get; set; }

    IReadOnlyList<IStoryStage> IStoryChapter.Stages => LimitedStories;

    public bool IsOpen(DateTime serverTime) => ReleaseDate <= serverTime && serverTime < CloseDate;
}

[WireType]
public class LimitedStory : IStoryStage
{
    public int Id { get; set; }

    // The misspelt name is part of the protocol.
    [field: JsonProperty("<CapterId")]
    public int ChapterId { get; set; }

    public int StoryNumber { get; set; }

    /// <summary>The card whose picture represents the stage.</summary>
    public int VisualCardId { get; set; }

    public string Title { get; set; } = "";

    public MapElementMasterType MapElementMasterType { get; set; }

    public StoryMedalReward[] MedalRewards { get; set; } = [];

    public ClearTimeReward[] ClearTimeRewards { get; set; } = [];

    public DropReward[] DropRewards { get; set; } = [];
}

/// <summary>An item that a stage could drop. Has no effect: neither the game nor the server reads it.</summary>
[WireType]
public class DropReward
{
    public MedalRewardType RewardType { get; set; }

    public int RewardId { get; set; }

    public int BaseDropCount { get; set; }

    public int RandomDropRate { get; set; }

    public List<DropRewardBonus> Bonuses { get; set; } = [];

    public static DropReward[] GetList(int stageNum) =>
        (AllStoryData.GetStoryData(stageNum).GetStageRecord(stageNum) as LimitedStory)?.DropRewards ?? [];
}

/// <summary>A card that would raise the drop rate of a <see cref="DropReward"/>. Has no effect.</summary>
[WireType]
public class DropRewardBonus
{
    public int CardTypeId { get; set; }

    public int Rate { get; set; }
}
