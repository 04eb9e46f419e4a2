namespace Tovari;

/// <summary>Marks all quests as seen.</summary>
[WireType]
public class MarkQuestAsReadCommand : PlayerCommand
{
    private bool needSave;

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => needSave;

    public void Execute(Player player)
    {
        // Adds the new quests that the player's screen has already shown, because a server may not have them yet.
        player.QuestData.RefreshQuests(false);
        foreach (var quest in player.QuestData.Quests.Where(static quest => quest.IsNew))
        {
            quest.IsNew = false;
            needSave = true;
        }
    }
}

/// <summary>Claims the reward on the server. Returns whether all daily and weekly quests are completed now, but weren't before the claim.</summary>
[WireType]
public class ClaimQuestRewardCommand : ServiceFunctionCommand<bool, QuestService>
{
    private readonly int questId;

    public ClaimQuestRewardCommand(int questId) => this.questId = questId;

    public override bool Execute(QuestService service) => service.ClaimReward(questId);
}

/// <summary>Queries the server's counts for the conditions of one type in the player's quests.</summary>
[WireType]
public class GetQuestConditionsCommand : ServiceFunctionCommand<QuestConditionData[], QuestService>
{
    private readonly QuestConditionType type;

    public GetQuestConditionsCommand(QuestConditionType type) => this.type = type;

    public override QuestConditionData[] Execute(QuestService service) => service.GetQuestConditions(type);
}

/// <summary>Makes the server count the events that it has queued, and returns the new counts.</summary>
[WireType]
public class ApplyQuestUpdateQueueCommand : ServiceFunctionCommand<QuestConditionData[], QuestService>
{
    public override QuestConditionData[] Execute(QuestService service) => service.ApplyQuestUpdateQueue();
}

/// <summary>Queries the total play time that the server has counted, in seconds.</summary>
[WireType]
public class SyncPlayTimeCommand : ServiceFunctionCommand<int, QuestService>
{
    public override int Execute(QuestService service) => service.SyncPlayTime();
}
