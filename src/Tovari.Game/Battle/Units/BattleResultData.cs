namespace Tovari;

/// <summary>What the attacker reports at the end of a battle.</summary>
public partial class BattleResultData : IFlatSerializable<BattleResultDataContents>, IBaseFlatSerializable
{
    public Offset<BattleResultDataContents> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(BattleResultDataContents data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
