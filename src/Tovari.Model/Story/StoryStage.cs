namespace Tovari;

/// <summary>The master record of a stage, for all kinds of stories.</summary>
public interface IStoryStage
{
    int Id { get; }

    int ChapterId { get; }

    /// <summary>The position in the chapter, or in the course of a score event, from 1. Not set for raid boss stages.</summary>
    int StoryNumber { get; set; }

    string Title { get; }

    /// <summary>The card whose picture represents the stage; 0 for none.</summary>
    int VisualCardId { get; }

    MapElementMasterType MapElementMasterType { get; }

    StoryMedalReward[] MedalRewards { get; }

    ClearTimeReward[] ClearTimeRewards { get; }
}

/// <summary>The master record of a chapter or event, with its stages.</summary>
public interface IStoryChapter
{
    int Id { get; }

    string Title { get; }

    /// <summary>The date from which clear times count.</summary>
    DateTime ClearTimeRewardReleaseDateTime { get; }

    IReadOnlyList<IStoryStage> Stages { get; }
}

public enum MedalRewardType : byte
{
    EvolutionMaterial,
    Gem,
    Card,
    ConstructionTimeTicket,
    BoostBattleTicket,
    EventItem,
    CardAbilityMaterial,
    Stamp,
}

public enum ClearTimeRank : byte
{
    C,
    B,
    A,
}

[WireType]
public class ClearTimeReward
{
    private const int FRAMES_PER_SECOND = 50;

    public ClearTimeRank Rank { get; set; }

    public int BorderTimeSeconds { get; set; }

    public StoryMedalReward Reward { get; set; }

    public static ClearTimeReward[] GetList(int stageNum) => AllStoryData.GetStoryData(stageNum).GetStageRecord(stageNum)?.ClearTimeRewards ?? [];

    /// <summary>Returns whether clear times count in the stage's chapter at that time.</summary>
    public static bool IsReleased(int stageNum, DateTime releaseCehckDateTime) =>
        AllStoryData.GetStoryData(stageNum).GetChapterByStageId(stageNum) is { } chapter
        && chapter.ClearTimeRewardReleaseDateTime <= releaseCehckDateTime;

    /// <param name="clearTime">In frames.</param>
    public bool IsEarned(int clearTime) => clearTime <= (long)BorderTimeSeconds * FRAMES_PER_SECOND;
}
