namespace Tovari;

/// <summary>Simulates two endpoints and a bad connection between them, faster than in real time.</summary>
internal sealed class SimulatedNetwork
{
    private const int FRAME_MILLISECONDS = 16;

    private readonly Random random;
    // Datagrams by time of arrival. If the times are equal, they arrive in the order in which they were sent.
    private readonly System.Collections.Generic.PriorityQueue<(Endpoint To, byte[] Datagram), (long Time, int Order)> inTransit = new();
    private int order;

    public SimulatedNetwork(int seed) => random = new Random(seed);

    public Endpoint Client { get; } = new();

    public Endpoint Server { get; init; } = new();

    public long Now { get; private set; }

    public int LossPercent { get; init; }

    public int DuplicatePercent { get; init; }

    /// <summary>Delay in each direction, in milliseconds.</summary>
    public int Delay { get; init; }

    /// <summary>Maximum random addition to the delay of each datagram, in milliseconds. With it, datagrams can overtake each other.</summary>
    public int MaxJitter { get; init; }

    /// <summary>How many datagrams per thousand have an additional random delay, which is shorter than <c>Time</c> milliseconds.</summary>
    public (int PerThousand, int Time) LateDatagrams { get; init; }

    /// <summary>The period in which all datagrams that are sent get lost, in milliseconds.</summary>
    public (long From, long To) Interruption { get; set; }

    /// <summary>Runs the simulation until the condition holds or <see cref="Now"/> reaches the limit. Returns whether the condition holds.</summary>
    public bool RunUntil(Func<bool> isDone, long limit)
    {
        while (!isDone())
        {
            if (Now >= limit)
                return false;
            var frame = Now + FRAME_MILLISECONDS;
            Update(Client, Server);
            Update(Server, Client);
            while (inTransit.TryPeek(out var arrival, out var when) && when.Time <= frame)
            {
                inTransit.Dequeue();
                Now = Math.Max(Now, when.Time);
                arrival.To.Receive(arrival.Datagram, Now);
                Send(arrival.To, arrival.To == Client ? Server : Client);
            }
            Now = frame;
        }
        return true;
    }

    private void Update(Endpoint from, Endpoint to)
    {
        from.Update(Now);
        Send(from, to);
    }

    private void Send(Endpoint from, Endpoint to)
    {
        while (from.TryGetDatagram(Now, out var datagram))
        {
            from.SentDatagramCount++;
            Transmit(to, datagram);
            if (random.Next(100) < DuplicatePercent)
                Transmit(to, datagram);
        }
    }

    private void Transmit(Endpoint to, ReadOnlySpan<byte> datagram)
    {
        if (random.Next(100) < LossPercent || Now >= Interruption.From && Now < Interruption.To)
            return;
        var additionalDelay = random.Next(1000) < LateDatagrams.PerThousand ? random.Next(LateDatagrams.Time) : 0;
        inTransit.Enqueue((to, datagram.ToArray()), (Now + Delay + random.Next(MaxJitter + 1) + additionalDelay, order++));
    }

    /// <summary>An endpoint that sends its messages as soon as the connection has room for them, and records those that it receives.</summary>
    internal class Endpoint
    {
        private readonly Queue<byte[]> waiting = new();
        private ReadOnlyMemory<byte> stream;

        public ReliableConnection Connection { get; } = new("key", 0);

        public List<byte[]> ReceivedMessages { get; } = [];

        public int SentDatagramCount { get; set; }

        public long ReceivedByteCount { get; private set; }

        public void Send(IEnumerable<byte[]> messages)
        {
            foreach (var message in messages)
                waiting.Enqueue(message);
        }

        public void SendStream(byte[] bytes) => stream = bytes;

        public virtual void Update(long now) => Connection.Update(now);

        public virtual bool TryGetDatagram(long now, out ReadOnlySpan<byte> datagram)
        {
            // Write accepts only as many bytes as there is room for. The rest is sent later.
            stream = stream[Connection.Write(stream.Span)..];
            EnqueueWaitingMessages();
            return Connection.TryGetDatagram(now, out datagram);
        }

        public virtual void Receive(byte[] datagram, long now)
        {
            Connection.Receive(datagram, now);
            for (; Connection.TryRead(now, out var message); Connection.Release())
                Deliver(message.AsSpan().ToArray());
        }

        protected virtual bool TryEnqueue(byte[] message) => Connection.TryEnqueue(message);

        protected void EnqueueWaitingMessages()
        {
            while (waiting.TryPeek(out var message) && TryEnqueue(message))
                waiting.Dequeue();
        }

        protected void Deliver(byte[] message)
        {
            ReceivedMessages.Add(message);
            ReceivedByteCount += message.Length;
        }
    }
}
