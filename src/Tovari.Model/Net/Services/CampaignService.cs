/*
 * Declares the calls for campaign stages: remaining rewards, battle results, stories and hints
 * that were read, and clear time rankings.
 */
namespace Tovari;

public interface CampaignService : Service
{
    Dictionary<int, CampaignReward> GetAllRemainingResources();

    CampaignResourcesAndReinfoerceUnits GetRemainingResourcesAndReinfoerceUnits(int stageNum);

    List<int> GetNotPlayStagesIdCommand();

    ReportCampaignResult ReportResults(ReportCampaignResultCommand.IArguments arguments);

    /// <summary>
    /// Unlike ReportResults, this accepts null arguments and returns no result to the caller.
    /// </summary>
    void MidstreamReportResults(ReportCampaignResultCommand.IArguments? arguments);

    bool ReadCampaignStory(int stageNum, bool isAfter, bool isSkip);

    bool ReadCampaignHint(int stageNum, bool isSkip);

    /// <summary>
    /// The result may be null, so callers must handle a missing ranking.
    /// </summary>
    StageClearTimeRankingData? GetStageClearTimeRankingData(int stageId, int snapshotVersion);

    List<StageClearTimeRankingPrizeHeaderData> GetStageIdListHasClearTimeRankingPrize();

    StageClearTimeRankingPrizeData GetStageClearTimeRankingPrizeData(int stageId, int snapshotVersion);
}
