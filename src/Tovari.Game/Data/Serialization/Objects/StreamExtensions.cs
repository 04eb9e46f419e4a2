namespace Tovari;

internal static class StreamExtensions
{
    private const int FirstRead = 64 * 1024;

    /// <summary>
    /// Reads exactly as many bytes as somebody outside has announced. Memory is taken as they arrive, so that a wrong
    /// length costs nothing.
    /// </summary>
    public static byte[] ReadBytes(this Stream stream, int length, int maxLength)
    {
        if (length < 0 || length > maxLength)
            throw new InvalidDataException($"A length of {length} bytes is out of bounds");
        var bytes = new byte[Math.Min(length, FirstRead)];
        var count = 0;
        while (count < length)
        {
            if (count == bytes.Length)
                Array.Resize(ref bytes, Math.Min(length, bytes.Length * 2));
            var read = stream.Read(bytes, count, bytes.Length - count);
            if (read == 0)
                throw new EndOfStreamException();
            count += read;
        }
        return bytes;
    }
}
