namespace Tovari;

/// <summary>Uses the player's results to update the quests that count cleared stages or stars.</summary>
[WireType]
public class UpdateSingleBattleResultCommand : PlayerCommand
{
    private static readonly QuestConditionType[] CountedConditionTypes =
    [
        QuestConditionType.SingleBattleClearCount, QuestConditionType.SingleBattleStarCount,
        QuestConditionType.SubSingleBattleClearCount, QuestConditionType.SubSingleBattleStarCount,
    ];

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        foreach (var type in CountedConditionTypes)
            player.QuestData.IncreaseCountTo(type, QuestData.GetStageOrStarCount(player, type)!.Value);
    }
}

/// <summary>Gets the remaining resources and the received rewards of stages, by stage id.</summary>
[WireType]
public class GetAllCampaignResourcesCommand : ServiceFunctionCommand<Dictionary<int, CampaignReward>, CampaignService>
{
    public override Dictionary<int, CampaignReward> Execute(CampaignService service) => service.GetAllRemainingResources();
}

/// <summary>Reports that the player has read or skipped the hints before the battle of a stage.</summary>
[WireType]
public class CampaignHintReadCommand : ServiceFunctionCommand<bool, CampaignService>
{
    private readonly int stageNum;
    private readonly bool isSkip;

    public CampaignHintReadCommand(int stageNum, bool isSkip) => (this.stageNum, this.isSkip) = (stageNum, isSkip);

    public override bool Execute(CampaignService service) => service.ReadCampaignHint(stageNum, isSkip);
}

/// <summary>Reports that the player has read or skipped the scene before or after the battle of a stage.</summary>
[WireType]
public class CampaignStoryReadCommand : ServiceFunctionCommand<bool, CampaignService>
{
    private readonly int stageNum;
    private readonly bool isAfter;
    private readonly bool isSkip;

    public CampaignStoryReadCommand(int stageNum, bool isAfter, bool isSkip) => (this.stageNum, this.isAfter, this.isSkip) = (stageNum, isAfter, isSkip);

    public override bool Execute(CampaignService service) => service.ReadCampaignStory(stageNum, isAfter, isSkip);
}

/// <summary>Reports side stages that the player has attacked, or whose announcement he has seen.</summary>
[WireType]
public class UpdateOpenedSideStageCommand : ServiceFunctionCommand<bool, PlayerService>
{
    private readonly List<int> addStageIds;

    public UpdateOpenedSideStageCommand(List<int> addStageIds) => this.addStageIds = addStageIds;

    public override bool Execute(PlayerService service) => service.UpdateOpenedStageId(addStageIds);
}
