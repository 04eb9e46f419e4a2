namespace Tovari;

/// <summary>A stage of the main story. Stages are compared by their position in the story.</summary>
[WireType]
public class Campaign : IStoryStage
{
    /// <summary>Unique among the stages of all stories.</summary>
    public int Id { get; set; }

    public int ChapterId { get; set; }

    public int StoryNumber { get; set; }

    public string Title { get; set; } = "";

    public MapElementMasterType MapElementMasterType { get; set; }

    /// <summary>The card whose picture represents the stage; 0 for none. <see cref="MedalRewards"/> determines the rewards.</summary>
    public int RewardCardTypeId { get; set; }

    /// <summary>The rewards for the first, second and third star.</summary>
    public StoryMedalReward[] MedalRewards { get; set; } = [];

    /// <summary>The castle level that the stage unlocks once it has a star, counted from 1; 0 for none.</summary>
    public int OpenCastleLevel { get; set; }

    public CampaignReleaseCondition? ReleaseCondition { get; set; }

    public ClearTimeReward[] ClearTimeRewards { get; set; } = [];

    int IStoryStage.VisualCardId => RewardCardTypeId;

    public static int OrderComparative(Campaign campA, Campaign campB) =>
        (campA.ChapterId, campA.StoryNumber).CompareTo((campB.ChapterId, campB.StoryNumber));

    public static bool operator >(Campaign campA, Campaign campB) => OrderComparative(campA, campB) > 0;

    public static bool operator <(Campaign campA, Campaign campB) => OrderComparative(campA, campB) < 0;

    public static bool operator >=(Campaign campA, Campaign campB) => OrderComparative(campA, campB) >= 0;

    public static bool operator <=(Campaign campA, Campaign campB) => OrderComparative(campA, campB) <= 0;
}
