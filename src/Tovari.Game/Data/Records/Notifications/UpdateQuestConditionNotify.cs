namespace Tovari;

/// <summary>The counters of all quest conditions of a type have changed on the server.</summary>
[WireType]
public class UpdateQuestConditionNotify(QuestConditionType type)
{
    public QuestConditionType Type { get; private set; } = type;
}
