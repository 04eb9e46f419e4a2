namespace Tovari;

/// <summary>The player's quests and what they count.</summary>
public partial class QuestData
{
    /// <summary>Counts one occurrence.</summary>
    public void Update(QuestConditionType type, int[] parameters) => throw new NotImplementedException();
}
