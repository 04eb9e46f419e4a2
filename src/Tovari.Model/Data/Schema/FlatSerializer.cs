namespace Tovari;

/// <summary>Carries objects that have a record of their own inside JSON.</summary>
public class FlatSerializer : RecordConverter<IBaseFlatSerializable>
{
    protected override ReadOnlySpan<byte> GetRecord(IBaseFlatSerializable value) => value.SerializeRoot().AsSpan();

    protected override object? Instantiate(ByteBuffer record) => record.Length == 0 ? null : FlatBuffersIndex.Instantiate(record, null);
}
