namespace Tovari.Server;

public class QuestHandler : ServiceHandler, QuestService
{
    /// <summary>The play time until this moment has been counted.</summary>
    private DateTime playTimeCountedUntil = TimeService.UtcNow;

    private QuestData Quests => Player.QuestData;

    public bool ClaimReward(int questId)
    {
        // Count the play time first: it may complete this quest, and it must not count for quests that the reward unlocks.
        var before = playTimeCountedUntil;
        CountPlayTime();
        if (Quests.GetQuest(questId) is not { GotReward: false } quest || !quest.IsCompleted(Quests))
        {
            // The exception reverts the record, so this time must be counted again.
            playTimeCountedUntil = before;
            throw new VokCommonException("報酬を受け取れません。");
        }
        var wasDayCompleted = Quests.CheckDailyQuestIsCompleted();
        new Letters(Server).GiveOrSend(Account, quest.ClaimReward(Player), ResourceChangeReason.UNKNOWN, "任務の報酬");
        Save();
        return !wasDayCompleted && Quests.CheckDailyQuestIsCompleted();
    }

    public QuestConditionData[] GetQuestConditions(QuestConditionType type)
        => [.. Quests.Quests.SelectMany(static quest => quest.Conditions).Where(condition => condition.ConditionType == type).Select(CreateConditionData)];

    /// <summary>Always empty: this server updates quests immediately.</summary>
    public QuestConditionData[] ApplyQuestUpdateQueue() => [];

    public int SyncPlayTime()
    {
        CountPlayTime();
        Save();
        return Quests.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.PlayTime));
    }

    /// <summary>Counts the rest of the play time, so that many short sessions add up.</summary>
    public override void Close() => CountPlayTime();

    private void CountPlayTime()
    {
        var seconds = (int)(TimeService.UtcNow - playTimeCountedUntil).TotalSeconds;
        // The remaining fraction of a second is counted next time.
        playTimeCountedUntil = playTimeCountedUntil.AddSeconds(seconds);
        Quests.UpdateWithCount(QuestConditionType.PlayTime, seconds, []);
    }

    private QuestConditionData CreateConditionData(QuestCondition condition)
        => new() { Id = condition.Id, ConditionId = condition.ConditionId, Count = condition.GetCount(Quests) };
}
