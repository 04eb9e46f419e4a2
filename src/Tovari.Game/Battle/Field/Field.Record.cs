/*
 * Ties the field to FieldData, its FlatBuffers record; SerializeRoot passes the field itself to
 * Make for the bytes.
 */
namespace Tovari;

public partial class Field : IFlatSerializable<FieldData>, IBaseFlatSerializable
{
    public Offset<FieldData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(FieldData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
