namespace Tovari;

/// <summary>The cells that a building's picture covers.</summary>
public partial class HitboxList : IFlatSerializable<HitboxData>, IBaseFlatSerializable
{
    public Offset<HitboxData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(HitboxData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
