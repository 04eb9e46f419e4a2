using System.Buffers;

namespace Tovari;

public sealed partial class ReliableUDPClient
{
    // Data that waits until the connection has room. If IsStream is set, the bytes may be split into several messages. Protected by the lock "gate".
    private readonly Queue<(byte[] Buffer, int Count, bool IsStream)> overflowQueue = new();

    /// <summary>The number of bytes of the first entry in the overflow queue that were already passed to the connection.</summary>
    private int movedOverflowBytes;

    /// <summary>
    /// Queues one message. If it has more than 192 packets, the peer may mistake late copies of its first packets for packets of the next
    /// messages. The client's stream avoids this by splitting long data.
    /// </summary>
    /// <param name="overflow">Whether to keep the message if there is no room now. It is sent after all messages that are already kept.</param>
    /// <returns>False if the message wasn't queued, because the connection is closed or has no room now.</returns>
    public bool Enqueue(byte[] data, int offset, int count, bool overflow)
    {
        if (Closed)
            return false;
        if (count <= 0)
            return true;
        if (count > MAX_MESSAGE_LENGTH)
            throw new ArgumentException($"Data too large to send! Size {count} bytes, max sendable {MAX_MESSAGE_LENGTH} bytes!");

        var message = data.AsSpan(offset, count);
        lock (gate)
        {
            if (overflow && overflowQueue.Count > 0 || !connection.TryEnqueue(message))
            {
                if (!overflow)
                    return false;
                EnqueueOverflow(message, isStream: false);
            }
        }
        taskProcessor.OnAddedTask();
        return true;
    }

    /// <summary>Queues bytes that may arrive in messages of any length.</summary>
    /// <returns>False when the connection is closed.</returns>
    private bool WriteStream(ReadOnlySpan<byte> bytes)
    {
        if (Closed)
            return false;
        lock (gate)
        {
            var taken = overflowQueue.Count == 0 ? connection.Write(bytes) : 0;
            if (taken < bytes.Length)
                EnqueueOverflow(bytes[taken..], isStream: true);
        }
        taskProcessor.OnAddedTask();
        return true;
    }

    private void EnqueueOverflow(ReadOnlySpan<byte> bytes, bool isStream)
    {
        var copy = ArrayPool<byte>.Shared.Rent(bytes.Length);
        bytes.CopyTo(copy);
        overflowQueue.Enqueue((copy, bytes.Length, isStream));
    }

    /// <summary>Passes data from the overflow queue to the connection as far as there is room. The caller must hold the lock "gate".</summary>
    private void MoveOverflow()
    {
        while (overflowQueue.TryPeek(out var head) && TryPassToConnection(head.Buffer.AsSpan(0, head.Count), head.IsStream))
            ArrayPool<byte>.Shared.Return(overflowQueue.Dequeue().Buffer);
    }

    private bool TryPassToConnection(ReadOnlySpan<byte> bytes, bool isStream)
    {
        if (!isStream)
            return connection.TryEnqueue(bytes);
        movedOverflowBytes += connection.Write(bytes[movedOverflowBytes..]);
        if (movedOverflowBytes < bytes.Length)
            return false;
        movedOverflowBytes = 0;
        return true;
    }
}
