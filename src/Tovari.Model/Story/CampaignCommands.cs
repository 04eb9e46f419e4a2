namespace Tovari;

/// <summary>Raises the quests' counts of stages and stars to what the player has reached.</summary>
[WireType]
public class UpdateSingleBattleResultCommand : PlayerCommand
{
    private static readonly QuestConditionType[] Counted =
    [
        QuestConditionType.SingleBattleClearCount, QuestConditionType.SingleBattleStarCount,
        QuestConditionType.SubSingleBattleClearCount, QuestConditionType.SubSingleBattleStarCount,
    ];

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        foreach (var type in Counted)
            player.QuestData.RaiseCount(type, QuestData.CountStages(player, type)!.Value);
    }
}

/// <summary>What the stages of all stories still hold for the player, by stage.</summary>
[WireType]
public class GetAllCampaignResourcesCommand : ServiceFunctionCommand<Dictionary<int, CampaignReward>, CampaignService>
{
    public override Dictionary<int, CampaignReward> Execute(CampaignService service) => service.GetAllRemainingResources();
}

/// <summary>Tells the server how the hints before a stage's battle ended.</summary>
[WireType]
public class CampaignHintReadCommand : ServiceFunctionCommand<bool, CampaignService>
{
    private readonly int stageNum;
    private readonly bool isSkip;

    public CampaignHintReadCommand(int stageNum, bool isSkip) => (this.stageNum, this.isSkip) = (stageNum, isSkip);

    public override bool Execute(CampaignService service) => service.ReadCampaignHint(stageNum, isSkip);
}

/// <summary>Tells the server how a scene of a stage ended.</summary>
[WireType]
public class CampaignStoryReadCommand : ServiceFunctionCommand<bool, CampaignService>
{
    private readonly int stageNum;
    private readonly bool isAfter;
    private readonly bool isSkip;

    public CampaignStoryReadCommand(int stageNum, bool isAfter, bool isSkip) => (this.stageNum, this.isAfter, this.isSkip) = (stageNum, isAfter, isSkip);

    public override bool Execute(CampaignService service) => service.ReadCampaignStory(stageNum, isAfter, isSkip);
}

/// <summary>Tells the server which side stages are no longer news.</summary>
[WireType]
public class UpdateOpenedSideStageCommand : ServiceFunctionCommand<bool, PlayerService>
{
    private readonly List<int> addStageIds;

    public UpdateOpenedSideStageCommand(List<int> addStageIds) => this.addStageIds = addStageIds;

    public override bool Execute(PlayerService service) => service.UpdateOpenedStageId(addStageIds);
}
