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
