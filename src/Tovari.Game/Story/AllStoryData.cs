/*
 * Indexes the campaigns of the chapter masters by id and pairs each with a Stage built from it,
 * whose subId is the campaign's position in its chapter, so the third one gets 2. CreateAll must
 * run before the lookups, as the table starts empty. They go through Find, which throws for an
 * unknown id.
 */
namespace Tovari;

/// <summary>All stages of all stories by their ids.</summary>
public static partial class AllStoryData
{
    /// <summary>
    /// Replaced only once the new table is complete: if two campaigns share an id, ToDictionary
    /// throws and the old table stays.
    /// </summary>
    private static Dictionary<int, (CampaignData.Stage Stage, Campaign Master)> stages = [];

    /// <summary>Reads the masters. Call it again when they have changed.</summary>
    public static void CreateAll() => stages = Master<CampaignChapter>.GetList()
        .SelectMany(static chapter => chapter.Campaigns.Select((master, i) => (
            Stage: new CampaignData.Stage(master.Id, chapter.Id, i, master.Title, CampaignData.StageCategory.SingleStage), Master: master)))
        .ToDictionary(static entry => entry.Stage.id);

    public static CampaignData.Stage GetStageById(int stageId) => Find(stageId).Stage;

    public static CampaignData.StageCategory GetCategory(int stageId) => GetStageById(stageId).stageCategory;

    /// <summary>The base to attack.</summary>
    public static string StageIdToFilename(int stageId) => $"Masters/SinglePlayer/s{stageId}.bytes";

    public static MapElementMasterType GetMapElementMasterTypeByStageId(int stageId) => Find(stageId).Master.MapElementMasterType;

    internal static (CampaignData.Stage Stage, Campaign Master) Find(int stageId)
        => stages.TryGetValue(stageId, out var found) ? found : throw new KeyNotFoundException("ステージカテゴリーが見つかりません id:" + stageId);
}
