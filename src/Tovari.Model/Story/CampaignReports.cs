using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>
/// Reports the result so far during a battle, in case the game is closed before the battle ends. The final result is reported with
/// <see cref="ReportCampaignResultCommand"/>.
/// </summary>
[WireType]
public class MidstreamReportCampaignResultCommand : ServiceFunctionCommand<int, CampaignService>
{
    private readonly ReportCampaignResultCommand.IArguments? arguments;

    public MidstreamReportCampaignResultCommand()
    {
    }

    public MidstreamReportCampaignResultCommand(ReportCampaignResultCommand.IArguments arguments) => this.arguments = arguments;

    public override int Execute(CampaignService service)
    {
        service.MidstreamReportResults(arguments);
        return 0;
    }
}

/// <summary>The server's answer to a <see cref="ReportCampaignResultCommand"/>.</summary>
[WireType]
public class ReportCampaignResult
{
    public ReportCampaignResult()
    {
    }

    public ReportCampaignResult(UserResources userResource, List<ReportCampaignItem> rewardItems) => (UserResources, RewardItems) = (userResource, rewardItems);

    /// <summary>All resources that the player has now.</summary>
    public UserResources? UserResources { get; set; }

    public List<ReportCampaignItem>? RewardItems { get; set; }

    /// <summary>Only for raid boss stages.</summary>
    public RaidBossBattleResult? RaidBossBattleResult { get; set; }
}

[WireType]
public class ReportCampaignItem
{
    public ReportCampaignItem()
    {
    }

    public ReportCampaignItem(Item item, bool isBonus) => (Item, IsBonus) = (item, isBonus);

    public Item? Item { get; set; }

    public bool IsBonus { get; set; }
}

/// <summary>Gets the remaining resources of a stage, and the player's reinforcements.</summary>
[WireType]
public class GetCampaignResourcesAndReinforceUnitsCommand : ServiceFunctionCommand<CampaignResourcesAndReinfoerceUnits, CampaignService>
{
    private readonly int stageNum;

    public GetCampaignResourcesAndReinforceUnitsCommand(int stageNum) => this.stageNum = stageNum;

    public override CampaignResourcesAndReinfoerceUnits Execute(CampaignService service) => service.GetRemainingResourcesAndReinfoerceUnits(stageNum);
}

/// <summary>Gets the stages that are open but haven't been played.</summary>
[WireType]
public class GetNotPlayStageListCommand : ServiceFunctionCommand<List<int>, CampaignService>
{
    public override List<int> Execute(CampaignService service) => service.GetNotPlayStagesIdCommand();
}

[WireType]
public class GetStoryDatabaseCommand : ServiceFunctionCommand<StoryDatabase, StoryService>
{
    public override StoryDatabase Execute(StoryService service) => service.GetStoryDatabase();
}

/// <summary>Reports that the player has opened a scene.</summary>
[WireType]
public class ReadStoryCommand : ServiceFunctionCommand<bool, StoryService>
{
    private readonly StoryCategory category;
    private readonly int id;
    private readonly bool isEpilogue;

    public ReadStoryCommand(StoryCategory category, int id, bool isEpilogue) => (this.category, this.id, this.isEpilogue) = (category, id, isEpilogue);

    public override bool Execute(StoryService service) => service.Read(category, id, isEpilogue);
}
