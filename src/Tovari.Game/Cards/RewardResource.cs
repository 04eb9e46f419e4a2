namespace Tovari;

/// <summary>A granted amount of one resource.</summary>
public partial class RewardResource : IFlatSerializable<RewardResourceData>, IBaseFlatSerializable
{
    public Offset<RewardResourceData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RewardResourceData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
