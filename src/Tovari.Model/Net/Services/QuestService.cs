/*
 * Quest calls that clients make after the login, through a QuestServiceExecutor.
 */
namespace Tovari;

public interface QuestService : Service
{
    bool ClaimReward(int questId);

    QuestConditionData[] GetQuestConditions(QuestConditionType type);

    QuestConditionData[] ApplyQuestUpdateQueue();

    int SyncPlayTime();
}
