namespace Tovari;

/// <summary>The player has seen his quests: none is new any more.</summary>
[WireType]
public class MarkQuestAsReadCommand : PlayerCommand
{
    private bool needSave;

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => needSave;

    public void Execute(Player player)
    {
        // The player has seen what his screen had found by then. A server looks for new quests only here.
        player.QuestData.RefreshQuests(false);
        foreach (var quest in player.QuestData.Quests.Where(static quest => quest.IsNew))
        {
            quest.IsNew = false;
            needSave = true;
        }
    }
}

/// <summary>Has the server note that the reward was taken. True when that was the last quest of the day.</summary>
[WireType]
public class ClaimQuestRewardCommand : ServiceFunctionCommand<bool, QuestService>
{
    private readonly int questId;

    public ClaimQuestRewardCommand(int questId) => this.questId = questId;

    public override bool Execute(QuestService service) => service.ClaimReward(questId);
}

/// <summary>The server's counts of one kind.</summary>
[WireType]
public class GetQuestConditionsCommand : ServiceFunctionCommand<QuestConditionData[], QuestService>
{
    private readonly QuestConditionType type;

    public GetQuestConditionsCommand(QuestConditionType type) => this.type = type;

    public override QuestConditionData[] Execute(QuestService service) => service.GetQuestConditions(type);
}

/// <summary>Has the server count what it had to put off.</summary>
[WireType]
public class ApplyQuestUpdateQueueCommand : ServiceFunctionCommand<QuestConditionData[], QuestService>
{
    public override QuestConditionData[] Execute(QuestService service) => service.ApplyQuestUpdateQueue();
}

/// <summary>How long the player has played, in seconds by the server's count.</summary>
[WireType]
public class SyncPlayTimeCommand : ServiceFunctionCommand<int, QuestService>
{
    public override int Execute(QuestService service) => service.SyncPlayTime();
}
