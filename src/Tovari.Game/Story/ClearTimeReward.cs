/*
 * Ties a rank and its border time to a medal reward; both lookups go through AllStoryData and
 * throw for an unknown stage.
 */
namespace Tovari;

[WireType]
public class ClearTimeReward
{
    public ClearTimeRank Rank { get; set; }

    public int BorderTimeSeconds { get; set; }

    public StoryMedalReward Reward { get; set; }

    public static ClearTimeReward[] GetList(int stageNum) => AllStoryData.Find(stageNum).Master.ClearTimeRewards;

    /// <summary>
    /// The release moment itself already counts as released.
    /// </summary>
    public static bool IsReleased(int stageNum, DateTime releaseCheckDateTime) =>
        Master<CampaignChapter>.Get(AllStoryData.GetStageById(stageNum).areaId).ClearTimeRewardReleaseDateTime <= releaseCheckDateTime;
}
