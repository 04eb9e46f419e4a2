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
