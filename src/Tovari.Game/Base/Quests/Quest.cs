namespace Tovari;

/// <summary>A quest that the player was given.</summary>
public partial class Quest : IFlatSerializable<QuestFlatData>, IBaseFlatSerializable
{
    public Offset<QuestFlatData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(QuestFlatData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
