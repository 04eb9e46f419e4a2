namespace Tovari;

/// <summary>A finished record at the end of the array in which it was built.</summary>
public readonly struct PartialByteArray(byte[] buff, int startPos, int len)
{
    public readonly byte[] buff = buff;
    public readonly int startPos = startPos;
    public readonly int len = len;

    public ReadOnlySpan<byte> AsSpan() => buff.AsSpan(startPos, len);
}
