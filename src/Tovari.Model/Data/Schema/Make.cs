namespace Tovari;

/// <summary>Makes finished records of objects.</summary>
public static class Make
{
    // Most records are small; the builder grows by itself.
    private const int InitialSize = 32;

    /// <summary>The record as a part of the builder's own array: nothing is copied.</summary>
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

/// <summary>A finished record at the end of the array in which it was built.</summary>
public readonly struct PartialByteArray(byte[] buff, int startPos, int len)
{
    public readonly byte[] buff = buff;
    public readonly int startPos = startPos;
    public readonly int len = len;

    public ReadOnlySpan<byte> AsSpan() => buff.AsSpan(startPos, len);
}
