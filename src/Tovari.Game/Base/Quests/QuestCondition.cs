/*
 * Serves as the element type of the condition array that Quest passes to FlatArray; SerializeRoot
 * hands the condition itself to Make.
 */
namespace Tovari;

/// <summary>One condition of a quest.</summary>
public partial class QuestCondition : IFlatSerializable<QuestConditionFlatData>, IBaseFlatSerializable
{
    public Offset<QuestConditionFlatData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(QuestConditionFlatData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
