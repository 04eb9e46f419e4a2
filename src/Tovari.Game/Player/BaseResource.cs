namespace Tovari;

/// <summary>An amount of one resource with its cap.</summary>
public partial class BaseResource : IFlatSerializable<BaseResourceData>, IBaseFlatSerializable
{
    public ResourceType Type { get; protected set; }

    public int Amount { get; protected set; }

    public Offset<BaseResourceData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(BaseResourceData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
