namespace Tovari;

/// <summary>Serializes objects as complete records.</summary>
public static class Make
{
    // Initial size of the builder's array in bytes. The builder enlarges it if necessary.
    private const int InitialSize = 32;

    /// <summary>Returns the record as a section of the builder's own array, without copying it.</summary>
    public static PartialByteArray SerializeToByteArray<T>(IFlatSerializable<T> inst) where T : Table
    {
        var builder = new FlatBufferBuilder(InitialSize);
        inst.Serialize(builder, true);
        var buffer = builder.DataBuffer;
        var record = buffer.ToArraySegment(buffer.Position, buffer.Length - buffer.Position);
        return new PartialByteArray(record.Array!, record.Offset, record.Count);
    }

    public static string SerializeToString<T>(IFlatSerializable<T> inst) where T : Table =>
        Convert.ToBase64String(SerializeToByteArray(inst).AsSpan());
}

/// <summary>A section of an array, such as a record in the array of its builder.</summary>
public readonly struct PartialByteArray(byte[] buff, int startPos, int len)
{
    public readonly byte[] buff = buff;
    public readonly int startPos = startPos;
    public readonly int len = len;

    public ReadOnlySpan<byte> AsSpan() => buff.AsSpan(startPos, len);
}
