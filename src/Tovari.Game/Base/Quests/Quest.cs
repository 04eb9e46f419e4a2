/*
 * Holds one quest's progress and moves it to and from its flat-buffer record. Serialize and
 * Deserialize mirror each other, so a field added to one must be added to the other. The private
 * fields are only stored and restored here.
 */
namespace Tovari;

/// <summary>A quest that the player was given.</summary>
public partial class Quest : IFlatSerializable<QuestFlatData>, IBaseFlatSerializable
{
    private QuestCondition[] conditions = [];
    private bool checkedCompletion;
    private int questCountId;
    private DateTime? timeLimit;

    public Quest()
    {
    }

    public Quest(int masterId) => Id = masterId;

    public int Id { get; private set; }

    /// <summary>In the order of the master.</summary>
    public IReadOnlyList<QuestCondition> Conditions => conditions;

    public bool GotReward { get; private set; }

    /// <summary>The player hasn't seen it yet.</summary>
    public bool IsNew { get; set; } = true;

    public Offset<QuestFlatData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // The conditions vector is an argument, so it is written before the quest's table begins;
        // FlatBuffers forbids nesting them. No time limit is stored as 0.
        var quest = QuestFlatData.CreateQuestFlatData(
            fbb, Id, QuestFlatData.CreateConditionsVector(fbb, FlatArray.Serialize(fbb, conditions)), checkedCompletion, GotReward,
            questCountId, IsNew, timeLimit?.ToBinary() ?? 0);
        // Only a quest that is the buffer's root may finish it; inside a larger record, pass
        // false.
        if (finalize)
            QuestFlatData.FinishQuestFlatDataBuffer(fbb, quest);
        return quest;
    }

    public void Deserialize(QuestFlatData data)
    {
        (Id, checkedCompletion, GotReward) = (data.Id, data.CheckedCompletion, data.GotReward);
        conditions = FlatArray.Deserialize<QuestCondition, QuestConditionFlatData>(data.ConditionsLength, data.GetConditions);
        (questCountId, IsNew) = (data.QuestCountId, data.IsNew);
        timeLimit = data.TimeLimit == 0 ? null : DateTime.FromBinary(data.TimeLimit);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
