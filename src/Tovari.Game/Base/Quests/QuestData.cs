/*
 * Keeps a running count per condition id, which QuestConditionMaster derives from the occurrence's
 * type and parameters.
 */
namespace Tovari;

/// <summary>The player's quests and what they count.</summary>
public partial class QuestData
{
    private readonly Dictionary<int, int> counters = [];

    /// <summary>Counts one occurrence.</summary>
    public void Update(QuestConditionType type, int[] parameters)
    {
        var id = QuestConditionMaster.CalculateConditionId(type, parameters);
        // An id not seen before reads as 0, so its first occurrence stores 1.
        counters[id] = counters.GetValueOrDefault(id) + 1;
    }

    public void UpdateWithCount(QuestConditionType type, int count, int[] parameters) => throw new NotImplementedException();

    public bool IsCompletedAndGotReward(int questId) => throw new NotImplementedException();
}
