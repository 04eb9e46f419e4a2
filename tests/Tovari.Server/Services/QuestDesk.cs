/*
 * Keeps no quest progress: condition queries return empty arrays and the synchronised play time is
 * 0.
 */
namespace Tovari.Server;

public class QuestDesk : Desk, QuestService
{
    public bool ClaimReward(int questId) => throw new NotImplementedException();

    public QuestConditionData[] GetQuestConditions(QuestConditionType type) => [];

    public QuestConditionData[] ApplyQuestUpdateQueue() => [];

    public int SyncPlayTime() => 0;
}
