/*
 * Pushes the same number of bytes through three transports and prints speed, loss and allocations,
 * then times request and answer on the game's transport alone. Each Transport holds both ends of
 * its connection: Send feeds one end on the bench's thread, and the other end's receive callback
 * reports to Count. SendAll and Measure see arrivals only through the two volatile values that
 * Count writes, so a new transport has to call Count for whatever it receives. Run picks the
 * sizes, MeasureBest repeats Measure with a new transport each round, and Measure sends a warm-up
 * before the part that counts.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Tovari.Bench;

/// <summary>
/// Measures the transfer of messages within this machine: by plain UDP, which doesn't repeat lost packets, by the reliable library LiteNetLib, and by
/// the game's own transport.
/// </summary>
public sealed class TransportBench : IBench
{
    /// <summary>
    /// Both values are multiples of the two message sizes in Run (30,000,000 is 1,500 messages of
    /// 20,000 bytes), so a transfer without loss reaches exactly this total and a loss rate of 0.
    /// </summary>
    private static readonly int TOTAL_BYTES = Program.IsBrief ? 300_000 : 30_000_000;
    private static readonly int ROUNDS = Program.IsBrief ? 1 : 5;

    public void Run(TextWriter output)
    {
        foreach (var size in (int[])[1000, 20_000])
        {
            var plain = MeasureBest(() => new UdpTransport(), size);
            var library = MeasureBest(() => new LibraryTransport(), size);
            var ours = MeasureBest(() => new GameTransport(), size);
            output.WriteLine($"messages of {size,6:N0} bytes: plain UDP {plain.Speed:F0} MB/s with {plain.LossRate:P0} lost, "
                + $"LiteNetLib {library.Speed:F0} MB/s, the game's transport {ours.Speed:F0} MB/s ({ours.Speed / library.Speed:F1} times as fast as LiteNetLib) "
                + $"with {ours.AllocatedPerPacket:F1} bytes allocated per packet");
        }
        // A separate instance, because MeasureResponseTime replaces the callback that counts
        // received bytes.
        using var transport = new GameTransport();
        output.WriteLine($"time from a request to its answer: {transport.MeasureResponseTime().TotalMilliseconds:F3} ms");
    }

    /// <summary>
    /// The loss and allocations also come from the fastest round; they aren't the best values of
    /// all rounds. ROUNDS must be at least 1, because MaxBy throws on an empty sequence of structs.
    /// </summary>
    private static Result MeasureBest(Func<Transport> open, int size) => Enumerable.Range(0, ROUNDS).Select(_ => Measure(open, size)).MaxBy(r => r.Speed);

    private static Result Measure(Func<Transport> open, int size)
    {
        using var transport = open();
        var message = new byte[size];
        // Warm-up with a tenth of the bytes, so that compiling the code and filling buffers weighs
        // less on the measured transfer.
        SendAll(transport, message, TOTAL_BYTES / 10);

        // Counts the allocations of all threads, because receiving doesn't happen on this one.
        // Read before the clock starts, so that this slow, precise count doesn't add to the time.
        var allocated = GC.GetTotalAllocatedBytes(true);
        var start = Stopwatch.GetTimestamp();
        var received = SendAll(transport, message, TOTAL_BYTES);
        // Ends at the last arrival instead of now, so that the 0.3 seconds SendAll may wait for
        // lost packets don't lower the speed.
        var seconds = (transport.LastReceivedTimestamp - start) / (double)Stopwatch.Frequency;
        allocated = GC.GetTotalAllocatedBytes(true) - allocated;
        // If 29,700,000 of 30,000,000 bytes arrive in 0.1 seconds, the speed is 297 MB/s and the
        // loss 0.01. Allocations are divided by the number of full packets that the payload fills,
        // not by the packets really sent, so repeated packets raise the result.
        return new Result(received / seconds / 1e6, 1 - received / (double)TOTAL_BYTES, allocated * (double)ReliableUDPClient.DATA_MTU / TOTAL_BYTES);
    }

    /// <summary>Sends messages and waits until all have arrived or none has arrived for 0.3 seconds. Returns the number of received bytes.</summary>
    private static long SendAll(Transport transport, byte[] message, int totalBytes)
    {
        // The counter is never reset, so the warm-up's bytes must be subtracted.
        var before = transport.ReceivedBytes;
        for (var sent = 0; sent < totalBytes; sent += message.Length)
        {
            // Random, so that the game's transport can't mistake a message for a late copy of an earlier one.
            Random.Shared.NextBytes(message);
            transport.Send(message);
        }
        while (transport.ReceivedBytes - before < totalBytes && Stopwatch.GetElapsedTime(transport.LastReceivedTimestamp).TotalSeconds < 0.3)
            Thread.Sleep(1);
        return transport.ReceivedBytes - before;
    }

    private readonly record struct Result(double Speed, double LossRate, double AllocatedPerPacket);

    private abstract class Transport : IDisposable
    {
        private long receivedBytes;
        /// <summary>
        /// Starts at the time of creation, because with 0 SendAll could give up before the first
        /// message arrives.
        /// </summary>
        private long lastReceivedTimestamp = Stopwatch.GetTimestamp();

        public long ReceivedBytes => Volatile.Read(ref receivedBytes);

        public long LastReceivedTimestamp => Volatile.Read(ref lastReceivedTimestamp);

        /// <summary>Waits while the send queue is full.</summary>
        public abstract void Send(byte[] message);

        public abstract void Dispose();

        /// <summary>
        /// Adds without a lock, so calls for one transport must not overlap.
        /// </summary>
        protected void Count(int bytes)
        {
            // Written before the byte count: a thread that sees the new count then also sees a
            // timestamp at least as recent.
            Volatile.Write(ref lastReceivedTimestamp, Stopwatch.GetTimestamp());
            Volatile.Write(ref receivedBytes, receivedBytes + bytes);
        }
    }

    private sealed class UdpTransport : Transport
    {
        private readonly Socket from = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        private readonly Socket to = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        private readonly SocketAddress address;

        public UdpTransport()
        {
            // Serialized once, so that sending doesn't convert the end point again for each
            // datagram.
            address = to.LocalEndPoint!.Serialize();
            new AsyncObjectListener(to, (_, length, _) =>
            {
                Count(length);
                return false;
            }).TryInitialize();
        }

        public override void Send(byte[] message)
        {
            // Cuts the message into datagrams of at most MTU bytes. With an MTU of 1,400, for
            // example, 20,000 bytes would become 14 full datagrams and one of 400.
            for (var rest = message.AsSpan(); !rest.IsEmpty; rest = rest[Math.Min(rest.Length, ReliableUDPClient.MTU)..])
                from.SendTo(rest[..Math.Min(rest.Length, ReliableUDPClient.MTU)], SocketFlags.None, address);
        }

        public override void Dispose()
        {
            from.Dispose();
            to.Dispose();
        }
    }

    private sealed class LibraryTransport : Transport
    {
        private const int MAX_QUEUED_PACKETS = 256;

        private readonly NetManager from = Open(new EventBasedNetListener());
        private readonly NetManager to;
        private readonly NetPeer peer;

        public LibraryTransport()
        {
            // The handlers are attached before Open starts the manager, whose thread calls them.
            var listener = new EventBasedNetListener();
            listener.ConnectionRequestEvent += static request => request.Accept();
            listener.NetworkReceiveEvent += (_, reader, _, _) => Count(reader.AvailableBytes);
            to = Open(listener);
            peer = from.Connect(new IPEndPoint(IPAddress.Loopback, to.LocalPort), "")!;
            // Connect only starts the handshake; waiting here keeps it out of the measurement.
            SpinWait.SpinUntil(() => peer.ConnectionState == ConnectionState.Connected);
        }

        public override void Send(byte[] message)
        {
            // Keeps the sender from queueing the whole transfer at once. The arguments select the
            // queue that ReliableOrdered uses; a message is added whole, so the queue can exceed
            // the limit.
            while (peer.GetPacketsCountInReliableQueue(0, true) > MAX_QUEUED_PACKETS)
                Thread.Yield();
            peer.Send(message, DeliveryMethod.ReliableOrdered);
            // Wakes the library's thread, which would otherwise send only at its next update.
            from.TriggerUpdate();
        }

        public override void Dispose()
        {
            from.Stop();
            to.Stop();
        }

        /// <summary>Opens one end of the connection. It handles received messages immediately, on the library's own thread.</summary>
        private static NetManager Open(EventBasedNetListener listener)
        {
            // The MTU is the one UdpTransport uses, so that packet size doesn't decide the
            // comparison.
            var manager = new NetManager(listener) { UnsyncedEvents = true, AutoRecycle = true, UpdateTime = 1, MtuOverride = ReliableUDPClient.MTU };
            manager.Start(IPAddress.Loopback, IPAddress.IPv6Loopback, 0);
            return manager;
        }
    }

    private sealed class GameTransport : Transport
    {
        private const int FRAME_MILLISECONDS = 16;

        private readonly ReliableUDPClient from;
        private readonly ReliableUDPClient to;
        private readonly System.Threading.Timer frameTimer;
        /// <summary>
        /// Stays set if the answer arrives before WaitOne, and resets itself for the next request.
        /// </summary>
        private readonly AutoResetEvent responseReceived = new(false);

        public GameTransport()
        {
            from = Open(_ => responseReceived.Set());
            to = Open(message => Count(message.len));
            // Each end needs the other's address, so both are open before either connects. The
            // timer starts last, because Update uses both.
            from.Connect((IPEndPoint)to.Client.LocalEndPoint!);
            to.Connect((IPEndPoint)from.Client.LocalEndPoint!);
            frameTimer = new System.Threading.Timer(_ => Update(), null, FRAME_MILLISECONDS, FRAME_MILLISECONDS);
        }

        public override void Send(byte[] message)
        {
            while (!from.Enqueue(message, 0, message.Length, false))
                Thread.Yield();
        }

        /// <summary>Returns the median time between a message and its answer.</summary>
        public TimeSpan MeasureResponseTime()
        {
            var message = new byte[200];
            // The answer goes back to the first client, whose callback ends the wait below. Both
            // directions share one array, which the loop refills only after the answer has
            // arrived.
            to.SetReceivedCallback(_ => to.Enqueue(message, 0, message.Length, false));
            var times = new TimeSpan[1001];
            for (var i = 0; i < times.Length; i++)
            {
                // Random, so that the transport can't mistake the message for a late copy of an earlier one and delay it.
                Random.Shared.NextBytes(message);
                var start = Stopwatch.GetTimestamp();
                Send(message);
                responseReceived.WaitOne();
                times[i] = Stopwatch.GetElapsedTime(start);
            }
            // With 1,001 times, index 500 has 500 values on each side, and a few slow answers
            // hardly move it.
            Array.Sort(times);
            return times[times.Length / 2];
        }

        public override void Dispose()
        {
            // Stopped first, because its callback updates the clients that are closed next.
            frameTimer.Dispose();
            from.Close();
            to.Close();
        }

        private static ReliableUDPClient Open(Action<PartialByteArray> onReceived)
        {
            var client = new ReliableUDPClient(onReceived, true);
            client.Initialize("bench", false, IPAddress.Loopback, 0);
            return client;
        }

        private void Update()
        {
            from.Update(DateTime.UtcNow);
            to.Update(DateTime.UtcNow);
        }
    }
}
