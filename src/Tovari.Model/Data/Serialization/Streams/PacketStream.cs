namespace Tovari;

/// <summary>Reads and writes packets on a stream. A packet consists of its length and its data.</summary>
/// <param name="name">Appears in the error message when the stream ends too early.</param>
public sealed class PacketStream(Stream stream, string name = nameof(PacketStream))
{
    /// <summary>Returns a packet with the first <paramref name="size"/> bytes of the buffer.</summary>
    public static byte[] GetWriteBytes(byte[] buff, int size)
    {
        var packet = new MemoryStream(size + SerializeUtils.MaxVarIntLength);
        SerializeUtils.WriteVarInt(packet, size);
        packet.Write(buff, 0, size);
        return packet.ToArray();
    }

    public void Write(byte[] buff, int size) => stream.Write(GetWriteBytes(buff, size));

    /// <summary>Doesn't wait for this packet or for earlier ones to be written. Errors are only logged.</summary>
    public async void WriteAsync(byte[] buff, int size)
    {
        try
        {
            await stream.WriteAsync(GetWriteBytes(buff, size)).ConfigureAwait(false);
        }
        catch (Exception error)
        {
            LogService.LogWarning("PacketStream::WriteCallback: " + error);
        }
    }

    public void Flush() => stream.Flush();

    public byte[] Read() => Read(ReadSize());

    public int ReadSize()
    {
        try
        {
            return SerializeUtils.ReadVarInt(stream);
        }
        catch (EndOfStreamException error)
        {
            throw new EndOfStreamException($"EOF({name} header)", error);
        }
    }

    public byte[] Read(int size)
    {
        try
        {
            return stream.ReadBytes(size, SerializeUtils.MaxBodyLength);
        }
        catch (EndOfStreamException error)
        {
            throw new EndOfStreamException($"EOF({name})", error);
        }
    }
}
