namespace Tovari;

/// <summary>Converts objects to and from JSON that contains their binary record.</summary>
public class FlatSerializer : RecordConverter<IBaseFlatSerializable>
{
    protected override ReadOnlySpan<byte> GetRecord(IBaseFlatSerializable value) => value.SerializeRoot().AsSpan();

    protected override object? Instantiate(ByteBuffer record) => record.Length == 0 ? null : FlatBuffersIndex.Instantiate(record, null);
}
