/*
 * Both readers work the same way: check the announced length, then alternate between growing the
 * buffer and reading until exactly that many bytes have arrived. The buffer never becomes longer
 * than the announced length, so bytes of the next message stay in the stream.
 */
namespace Tovari;

/// <summary>Reads a given number of bytes. The buffer grows as data arrives, so that a wrong number can't fill the memory.</summary>
internal static class StreamExtensions
{
    private const int InitialBufferSize = 64 * 1024;

    public static byte[] ReadBytes(this Stream stream, int length, int maxLength)
    {
        var bytes = CreateBuffer(length, maxLength);
        for (var count = 0; count < length;)
        {
            // Must come before the read: with a full buffer the read would ask for 0 bytes, return
            // 0 and look like the end of the stream.
            GrowIfFull(ref bytes, count, length);
            count += ThrowIfEnded(stream.Read(bytes, count, bytes.Length - count));
        }
        return bytes;
    }

    public static async Task<byte[]> ReadBytesAsync(this Stream stream, int length, int maxLength)
    {
        var bytes = CreateBuffer(length, maxLength);
        for (var count = 0; count < length;)
        {
            GrowIfFull(ref bytes, count, length);
            count += ThrowIfEnded(await stream.ReadAsync(bytes.AsMemory(count)).ConfigureAwait(false));
        }
        return bytes;
    }

    private static byte[] CreateBuffer(int length, int maxLength)
    {
        if (length < 0 || length > maxLength)
            throw new InvalidDataException($"The data announces {length} bytes, but only 0 to {maxLength} are allowed");
        return new byte[Math.Min(length, InitialBufferSize)];
    }

    /// <summary>
    /// Doubles a full buffer, up to the length: 150,000 bytes take buffers of 65,536, 131,072 and
    /// 150,000. The long factor keeps the doubling from overflowing.
    /// </summary>
    private static void GrowIfFull(ref byte[] bytes, int count, int length)
    {
        if (count == bytes.Length)
            Array.Resize(ref bytes, (int)Math.Min(length, bytes.Length * 2L));
    }

    /// <summary>
    /// A read may return fewer bytes than requested, which the loops handle, but 0 means that the
    /// stream ended before the announced length.
    /// </summary>
    private static int ThrowIfEnded(int read) => read > 0 ? read : throw new EndOfStreamException();
}
