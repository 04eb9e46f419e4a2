using Newtonsoft.Json;

namespace Tovari;

/// <summary>The story of one card. Its stages are unlocked by the card and its evolutions.</summary>
[WireType]
public class SideStoryChapter : IStoryChapter
{
    public int Id { get; set; }

    public string Title { get; set; } = "";

    /// <summary>The card before its first evolution.</summary>
    public int CardId { get; set; }

    public List<SideStory> SideStries { get; set; } = [];

    public DateTime ClearTimeRewardReleaseDateTime { get; set; }

    IReadOnlyList<IStoryStage> IStoryChapter.Stages => SideStries;
}

[WireType]
public class SideStory : IStoryStage
{
    public int Id { get; set; }

    [field: JsonProperty("<CapterId")]
    public int ChapterId { get; set; }

    public int StoryNumber { get; set; }

    public string Title { get; set; } = "";

    public MapElementMasterType MapElementMasterType { get; set; }

    public StoryMedalReward[] MedalRewards { get; set; } = [];

    /// <summary>The card that unlocks the stage. Its later evolutions do, too.</summary>
    public int CardId { get; set; }

    public ClearTimeReward[] ClearTimeRewards { get; set; } = [];

    int IStoryStage.VisualCardId => CardId;
}
