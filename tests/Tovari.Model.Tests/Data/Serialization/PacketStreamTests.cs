/*
 * Checks that PacketStream puts a variable-length size before each packet, returns packets in
 * order and tells a cut-off header from a cut-off body.
 */
namespace Tovari;

public class PacketStreamTests
{
    [Theory]
    [InlineData(0, "00")]
    [InlineData(127, "7F")]
    [InlineData(128, "8100")]
    [InlineData(20_000, "819C20")]
    public void Packets_are_prefixed_with_their_length(int size, string prefix)
    {
        // The array is one byte longer than the packet, so a writer that ignored the size argument
        // would be noticed.
        var (bytes, packet) = (new MemoryStream(), new byte[size + 1]);
        new Random(1).NextBytes(packet);
        var stream = new PacketStream(bytes);
        stream.Write(packet, size);
        stream.WriteAsync(packet, size);

        // 20,000 is 1 * 16384 + 28 * 128 + 32, which gives 81, 9C and 20 once the first two bytes
        // get their continuation bit.
        Assert.Equal(prefix, Convert.ToHexString(bytes.ToArray()[..(prefix.Length / 2)]));
        bytes.Position = 0;
        Assert.Equal(packet[..size], stream.Read());
        Assert.Equal(packet[..size], stream.Read());
        Assert.Equal("EOF(PacketStream header)", Assert.Throws<EndOfStreamException>(stream.Read).Message);
    }

    [Theory]
    [InlineData("81", "EOF(PacketStream header)")]
    [InlineData("0501", "EOF(PacketStream)")]
    public void The_error_for_a_truncated_packet_names_the_truncated_part(string hex, string message)
        => Assert.Equal(message, Assert.Throws<EndOfStreamException>(new PacketStream(new MemoryStream(Convert.FromHexString(hex))).Read).Message);
}
