namespace Tovari.Server;

public class QuestDesk : Desk, QuestService
{
    /// <summary>When the play time was counted last.</summary>
    private DateTime countedUntil = TimeService.UtcNow;

    private QuestData Quests => Player.QuestData;

    public bool ClaimReward(int questId)
    {
        // It may have completed this quest since it was counted last. And the reward opens others, for which only what is played from now on counts.
        var before = countedUntil;
        CountPlayTime();
        if (Quests.GetQuest(questId) is not { GotReward: false } quest || !quest.IsCompleted(Quests))
        {
            // The record will be as it was, so this time is still to be counted.
            countedUntil = before;
            throw new VokCommonException("報酬を受け取れません。");
        }
        var wasDayCompleted = Quests.CheckDailyQuestIsCompleted();
        new Letters(Server).Give(Account, quest.ClaimReward(Player), ResourceChangeReason.UNKNOWN, "任務の報酬");
        Save();
        return !wasDayCompleted && Quests.CheckDailyQuestIsCompleted();
    }

    public QuestConditionData[] GetQuestConditions(QuestConditionType type)
        => [.. Quests.Quests.SelectMany(static quest => quest.Conditions).Where(condition => condition.ConditionType == type).Select(Describe)];

    /// <summary>Everything is counted at once here.</summary>
    public QuestConditionData[] ApplyQuestUpdateQueue() => [];

    public int SyncPlayTime()
    {
        CountPlayTime();
        Save();
        return Quests.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.PlayTime));
    }

    /// <summary>Whoever plays often, and never for long, has played long, too.</summary>
    public override void Close() => CountPlayTime();

    private void CountPlayTime()
    {
        var seconds = (int)(TimeService.UtcNow - countedUntil).TotalSeconds;
        countedUntil = countedUntil.AddSeconds(seconds);
        Quests.UpdateWithCount(QuestConditionType.PlayTime, seconds, []);
    }

    private QuestConditionData Describe(QuestCondition condition)
        => new() { Id = condition.Id, ConditionId = condition.ConditionId, Count = condition.GetCount(Quests) };
}
