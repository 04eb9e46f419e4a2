/*
 * Pins down the wire format by feeding one ReliableConnection with handmade datagrams and
 * comparing what it sends byte by byte. A separate PacketKeys object made from the same key
 * computes the expected encrypted bytes. A new connection has a ping waiting, so the tests take
 * that datagram first. Time is passed in as a number, and Update makes acknowledgements, requests
 * and pings due.
 */
namespace Tovari;

/// <summary>Tests the exact bytes of packets, which peers rely on.</summary>
public class PacketTests
{
    private readonly PacketKeys keys = new("key");
    private readonly ReliableConnection connection = new("key", 0);

    /// <summary>
    /// Bytes are combined by XOR: 1 to 8 give 8, and the final 3 makes it 0x0B. A top bit is folded
    /// into the lower seven, so a lone 0x80 gives 0x7F, while two of them cancel out.
    /// </summary>
    [Theory]
    [InlineData(0x00)]
    [InlineData(0x01, 0x01)]
    [InlineData(0x7F, 0x80)]
    [InlineData(0x00, 0x80, 0x80)]
    [InlineData(0x0B, 1, 2, 3, 4, 5, 6, 7, 8, 3)]
    public void Parity_fits_in_seven_bits(byte parity, params int[] plain)
    {
        var bytes = Array.ConvertAll(plain, b => (byte)b);
        Assert.Equal(parity, ReliableUDPClient.GetParityByte(bytes, 0, bytes.Length));
    }

    [Fact]
    public void A_new_connection_sends_a_ping_and_then_numbered_packets()
    {
        connection.TryEnqueue([1]);
        connection.TryEnqueue(new byte[2 * ReliableUDPClient.DATA_MTU + 1]);

        Assert.Equal(keys.Ping, TakeDatagram());
        // The header has three bytes: slot 0, last slot 0, and parity 1 combined with 0x80, which
        // marks the first packet of a message.
        Assert.Equal([0, 0, 0x81, Encrypt(0, 1)], TakeDatagram());
        var packets = new[] { TakeDatagram(), TakeDatagram(), TakeDatagram() };
        // The long message fills slots 1 to 3. Its first packet names the last slot, 3, and the
        // later ones name slot 1, where the message began. The parity of zeros is 0.
        Assert.Equal([[1, 3, 0x80], [2, 1, 0], [3, 1, 0]], packets.Select(p => p[..3]));
        // Two full packets are followed by the one remaining byte behind its header of three
        // bytes.
        Assert.Equal([ReliableUDPClient.MTU, ReliableUDPClient.MTU, 4], packets.Select(p => p.Length));
    }

    [Fact]
    public void The_last_delivered_slot_is_acknowledged_and_pings_repeat_the_acknowledgement()
    {
        TakeDatagram();
        Receive(0, 0, true, 7);
        Receive(1, 1, true, 7);
        connection.Update(10);

        // The payload is the last delivered slot, so its parity is 1 as well. The bit 0x80 is
        // absent, because no message starts here.
        byte[] acknowledgement = [1, 1, 1, Encrypt(1, 1)];
        Assert.Equal(acknowledgement, TakeDatagram());
        connection.Update(7000);
        Assert.Equal(acknowledgement, TakeDatagram());

        Receive(2, 2, true, 7);
        connection.Update(7010);
        Assert.Equal([2, 2, 2, Encrypt(2, 2)], TakeDatagram());
    }

    [Fact]
    public void A_repeated_packet_triggers_the_last_acknowledgement_again()
    {
        TakeDatagram();
        Receive(0, 0, true, 7);
        connection.Update(10);
        var acknowledgement = TakeDatagram();

        Receive(0, 0, true, 7);

        Assert.Equal(acknowledgement, TakeDatagram());
        // The copy is accepted and acknowledged, but its message isn't delivered a second time.
        Assert.False(connection.TryRead(10, out _));
    }

    [Fact]
    public void Missing_slots_are_requested_newest_first()
    {
        TakeDatagram();
        Receive(1, 1, true, 7);
        Receive(4, 4, true, 7);
        connection.Update(100);

        // Slots 1 and 4 have arrived, so 3, 2 and 0 are missing. Each number is encrypted for its
        // own position in the payload.
        Assert.Equal([0, 0, 3 ^ 2 ^ 0, Encrypt(0, 3, 0), Encrypt(0, 2, 1), Encrypt(0, 0, 2)], TakeDatagram());
    }

    [Fact]
    public void Requested_packets_are_sent_again()
    {
        for (var i = 0; i < 4; i++)
            connection.TryEnqueue([(byte)i]);
        // Five datagrams are the ping and the four messages in slots 0 to 3.
        for (var i = 0; i < 5; i++)
            TakeDatagram();

        // The request also contains a slot that was never sent. The packets in the other slots must still be resent.
        connection.Receive([0, 0, 9 ^ 2 ^ 1, Encrypt(0, 9, 0), Encrypt(0, 2, 1), Encrypt(0, 1, 2)], 50);

        Assert.Equal([1, 2], new[] { TakeDatagram()[0], TakeDatagram()[0] });
        Assert.False(connection.TryGetDatagram(50, out _));
    }

    private byte[] TakeDatagram()
    {
        Assert.True(connection.TryGetDatagram(0, out var datagram));
        // The copy stays valid for comparisons after later calls on the connection.
        return datagram.ToArray();
    }

    /// <summary>Receives a packet and reads all messages that are complete.</summary>
    private void Receive(byte slot, byte lastSlot, bool isFirst, byte payload)
    {
        var datagram = new byte[4];
        // The parity of a single byte below 128 is the byte itself.
        new ReliableUDPClient.HeaderData(slot, lastSlot, isFirst, payload).Write(datagram);
        datagram[3] = Encrypt(slot, payload);
        Assert.Equal(ReliableConnection.ReceiveResult.Accepted, connection.Receive(datagram, 0));
        while (connection.TryRead(0, out _))
            connection.Release();
    }

    /// <summary>Encrypts one byte of a payload. The result depends on the slot or id of the packet and on the position in the payload.</summary>
    private byte Encrypt(byte slotOrId, byte value, int position = 0)
    {
        // The result depends on the position, so the value is put at its real place, which must be
        // below 8, and the whole buffer is encrypted.
        var bytes = new byte[8];
        bytes[position] = value;
        keys.Apply(slotOrId, bytes, bytes);
        return bytes[position];
    }
}
