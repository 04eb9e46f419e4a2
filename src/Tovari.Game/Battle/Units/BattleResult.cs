namespace Tovari;

/// <summary>The running score of one battle.</summary>
public partial class BattleResult : IFlatSerializable<BattleResultContents>, IBaseFlatSerializable
{
    public Offset<BattleResultContents> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(BattleResultContents data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
