/*
 * Gives fixed answers about campaign stages: the list of unplayed stages is empty, and reading a
 * story or hint is confirmed with true, whatever the arguments.
 */
namespace Tovari.Server;

/// <summary>The stages of all stories.</summary>
public class CampaignDesk : Desk, CampaignService
{
    public Dictionary<int, CampaignReward> GetAllRemainingResources() => throw new NotImplementedException();

    public CampaignResourcesAndReinfoerceUnits GetRemainingResourcesAndReinfoerceUnits(int stageNum) => throw new NotImplementedException();

    public List<int> GetNotPlayStagesIdCommand() => [];

    public ReportCampaignResult ReportResults(ReportCampaignResultCommand.IArguments arguments) => throw new NotImplementedException();

    /// <summary>
    /// Accepts a report, or null, without keeping anything of it.
    /// </summary>
    public void MidstreamReportResults(ReportCampaignResultCommand.IArguments? arguments)
    {
    }

    public bool ReadCampaignStory(int stageNum, bool isAfter, bool isSkip) => true;

    public bool ReadCampaignHint(int stageNum, bool isSkip) => true;
}
