/*
 * Exercises ObjectStream over an in-memory stream: framing of mixed messages, splitting of large
 * writes, errors for truncated input and callback-driven asynchronous reading. SlowStream shortens
 * reads, so a reader passes only if it keeps reading until a message is complete. Each round trip
 * writes first and then sets Position to 0, because writer and reader share one stream position.
 */
using System.Collections.Concurrent;

namespace Tovari;

public class ObjectStreamTests
{
    /// <summary>Returns at most three bytes per read, as a network may, and records the length of each write.</summary>
    private sealed class SlowStream : MemoryStream
    {
        public List<int> WriteLengths { get; } = [];

        public override int Read(byte[] buffer, int offset, int count) => base.Read(buffer, offset, Math.Min(3, count));

        public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken token = default)
            => base.ReadAsync(buffer[..Math.Min(3, buffer.Length)], token);

        public override void Write(byte[] buffer, int offset, int count)
        {
            WriteLengths.Add(count);
            base.Write(buffer, offset, count);
        }
    }

    [Fact]
    public void Messages_are_written_and_read_one_after_another()
    {
        var bytes = new SlowStream();
        var stream = new ObjectStream(bytes, bufferedWrite: false);
        stream.Write("x");
        stream.WriteArray([7, 8]);
        stream.Write(5);

        // An object carries two lengths: "x" is 3 bytes of JSON with its quotes, prefixed by 3,
        // and the resulting 4 bytes are prefixed by 4. WriteArray adds only the outer length, so 7
        // and 8 follow a single 2.
        Assert.Equal([4, 3, .. "\"x\""u8, 2, 7, 8, 2, 1, .. "5"u8], bytes.ToArray());
        bytes.Position = 0;
        Assert.Equal("x", stream.Read());
        Assert.Equal([7, 8], stream.ReadArray());
        Assert.Equal(5, stream.Read<int>());
        Assert.Equal("EOF(ObjectStream header)", Assert.Throws<EndOfStreamException>(() => stream.Read()).Message);
    }

    [Fact]
    public void Large_messages_are_written_in_pieces()
    {
        var noise = new byte[650_000];
        new Random(1).NextBytes(noise);
        var bytes = new SlowStream();
        var stream = new ObjectStream(bytes, bufferedWrite: true);

        stream.WriteArray(noise);

        // 650,000 bytes fill two pieces of 314,624 and leave a shorter third one.
        Assert.Equal([314624, 314624], bytes.WriteLengths[..2]);
        Assert.Equal(3, bytes.WriteLengths.Count);
        bytes.Position = 0;
        Assert.Equal(noise, stream.ReadArray());
    }

    /// <summary>
    /// 85 has its top bit set, which promises another length byte. 0A announces ten bytes but four
    /// follow. 00 is a complete header with no object behind it, so the error names the body.
    /// </summary>
    [Theory]
    [InlineData("85", "EOF(ObjectStream header)")]
    [InlineData("0A01020304", "EOF(ObjectStream)")]
    [InlineData("00", "EOF(ObjectStream)")]
    public void The_error_for_a_truncated_message_names_the_truncated_part(string hex, string message)
    {
        var stream = new ObjectStream(new MemoryStream(Convert.FromHexString(hex)), bufferedWrite: false);
        Assert.Equal(message, Assert.Throws<EndOfStreamException>(() => stream.Read()).Message);
        Assert.Throws<ArgumentException>(() => stream.WriteArray([]));
    }

    [Fact]
    public void An_unreadable_object_does_not_stop_asynchronous_reading()
    {
        const int Count = 20_000;
        var bytes = new SlowStream();
        var writer = new ObjectStream(bytes, bufferedWrite: false);
        writer.Write("first");
        // The outer length is right and only the JSON inside is invalid, so the reader can still
        // find the next message. The expected list has no entry for this one.
        writer.WriteArray([3, .. "{x}"u8]);
        for (var i = 0; i < Count; i++)
            writer.Write(i);
        bytes.Position = 0;

        var received = new BlockingCollection<object?>();
        var reader = new ObjectStream(bytes, bufferedWrite: false);
        // Each callback starts the next read, so completions that simply nested would go about
        // 20,000 calls deep. Null marks the end of the stream and stops the chain.
        void Receive(object? obj)
        {
            received.Add(obj ?? "end");
            if (obj != null)
                reader.ReadAsync(Receive);
        }
        reader.ReadAsync(Receive);

        Assert.Equal(["first", .. Enumerable.Range(0, Count).Select(i => (object)(long)i), "end"],
            Enumerable.Range(0, Count + 2).Select(_ => Polling.TakeItem(received, "The end of the stream wasn't reported")));
    }
}
