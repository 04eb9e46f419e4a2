using System.Buffers;
using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>
/// A reliable, ordered connection for messages over a UDP socket. <see cref="Update"/> must be called regularly. Messages from the peer arrive
/// on other threads.
/// </summary>
public sealed partial class ReliableUDPClient : IPClient
{
    public const int MAX_MESSAGE_LENGTH = (MAX_COUNT - 1) * DATA_MTU;

    /// <summary>
    /// If the device's clock has advanced this many milliseconds more than <see cref="Elapsed"/> since the last update, the device has slept. Smaller
    /// differences are normal.
    /// </summary>
    private const int MIN_SLEEP = 50;
    private const int CLOSE_DATAGRAM_COPIES = 5;

    /// <summary>A message without a buffer, which the callback receives when the connection closes.</summary>
    private static readonly PartialByteArray EndOfMessages = new(null!, -1, -1);

    // Protects the connection and the overflow queue.
    private readonly Lock gate = new();
    private readonly bool autoStart;
    private readonly PoissonTaskProcessor taskProcessor;

    private ReliableConnection connection = null!;
    private Action<PartialByteArray>? onReceived;
    private UDPStream? stream;
    private IPEndPoint? remotePt;
    private bool autoUpdateAddress;
    private volatile bool connected;
    private int closed;
    private bool receivedData;
    private bool hasLoggedIgnoredDatagram;

    private long startTimestamp;
    private DateTime lastUpdateTime;
    private long lastElapsed;
    private long deviceSleepTime;

    /// <param name="onReceived">
    /// Receives each message from the peer on another thread; the bytes are only valid during the call. When the connection closes, the callback
    /// receives a message without a buffer. If the callback is null and <paramref name="autoStart"/> is set, the messages go to the client's stream.
    /// </param>
    /// <param name="autoStart">Whether <see cref="Initialize"/> starts to listen.</param>
    public ReliableUDPClient(Action<PartialByteArray>? onReceived, bool autoStart)
    {
        this.autoStart = autoStart;
        taskProcessor = new PoissonTaskProcessor(ProcessOne, NeedProcessing);
        this.onReceived = onReceived ?? (autoStart ? ((UDPStream)GetStream()).RegisterToRead() : null);
    }

    /// <summary>The clock of all connections. Tests replace it.</summary>
    public static TimeProvider Time { get; set; } = TimeProvider.System;

    public Socket Client => socket!;

    public bool Connected => connected && !Closed;

    public bool Closed => Volatile.Read(ref closed) > 0;

    public IPAddress RemoteAddress => Volatile.Read(ref remotePt)?.Address ?? IPAddress.Any;

    public string EncryptionHash { get; private set; } = "";

    public string SafeLocalEndPoint
    {
        get
        {
            try
            {
                return socket?.LocalEndPoint?.ToString() ?? "UNDEF";
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException)
            {
                return "UNDEF";
            }
        }
    }

    public string SafeRemoteEndPoint => Volatile.Read(ref remotePt)?.ToString() ?? "UNDEF";

    /// <summary>The time since <see cref="Initialize"/>, in milliseconds. Never decreases, even if the device's clock is set back.</summary>
    private long Now => Elapsed + Volatile.Read(ref deviceSleepTime);

    /// <summary>Like <see cref="Now"/>, but may leave out the time while the device slept, because the timer may stop then.</summary>
    private long Elapsed => (long)Time.GetElapsedTime(startTimestamp).TotalMilliseconds;

    /// <param name="autoUpdateAddress">Whether to follow the peer when it sends from another address, as a server must.</param>
    /// <param name="port">The local port; below 1 for any free one.</param>
    public void Initialize(string encryptionStr, bool autoUpdateAddress, IPAddress localAddress, int port)
    {
        EncryptionHash = encryptionStr;
        this.autoUpdateAddress = autoUpdateAddress;
        startTimestamp = Time.GetTimestamp();
        lastUpdateTime = Time.GetUtcNow().UtcDateTime;
        connection = new ReliableConnection(encryptionStr, Now);
        OpenSocket(localAddress, port);
        if (autoStart)
            Start();
    }

    public void SetReceivedCallback(Action<PartialByteArray>? onReceived) => Volatile.Write(ref this.onReceived, onReceived);

    public void Connect(IPEndPoint endPt) => Connect(endPt.Address, endPt.Port);

    /// <summary>Sets the peer's address, and sends what was queued before.</summary>
    public void Connect(IPAddress address, int port)
    {
        if (Closed)
            return;
        // Replaced rather than changed, because other threads read it.
        if (remotePt is not { } current || current.Port != port || !current.Address.Equals(address))
            Volatile.Write(ref remotePt, new IPEndPoint(address, port));
        connected = true;
        taskProcessor.Refresh();
    }

    public void BeginConnect(IPAddress address, int port, AsyncCallback callback, object? state)
    {
        Connect(address, port);
        ThreadPool.QueueUserWorkItem(_ => callback(new InternalAsyncResult(state, 0)));
    }

    /// <summary>Runs the timers. Without it the connection never times out, and lost packets are only sent again if the peer requests them.</summary>
    public void Update(DateTime utcNow)
    {
        if (!Connected)
            return;
        bool isLost;
        lock (gate)
        {
            // While the device sleeps, its clock goes on, but the timer may stop.
            var slept = (long)(utcNow - lastUpdateTime).TotalMilliseconds - (Elapsed - lastElapsed);
            (lastUpdateTime, lastElapsed) = (utcNow, Elapsed);
            if (slept >= MIN_SLEEP)
                Volatile.Write(ref deviceSleepTime, deviceSleepTime + slept);
            connection.Update(Now);
            isLost = connection.IsLost;
        }
        if (isLost)
        {
            LogService.LogWarning("Timeout at ReliableUDPClient::Update");
            Close();
        }
        taskProcessor.Refresh();
    }

    public Stream GetStream() => stream ??= new UDPStream(this);

    /// <summary>Removes the callback, and notifies the peer that the connection ends. Doesn't close this end.</summary>
    public void UnregisterCallback()
    {
        SetReceivedCallback(null);
        SendForceClose();
    }

    public void NotifyAndClose()
    {
        // Sent several times, because datagrams can get lost, and the peer would then wait for its time-out.
        for (var i = 0; i < CLOSE_DATAGRAM_COPIES; i++)
            SendForceClose();
        Close();
    }

    public void Close()
    {
        if (Interlocked.CompareExchange(ref closed, 1, 0) != 0)
            return;
        connected = false;
        CloseSocket();
        lock (gate)
        {
            while (overflowQueue.TryDequeue(out var message))
                ArrayPool<byte>.Shared.Return(message.Buffer);
        }
        InvokeCallback(EndOfMessages);
    }

    public override string ToString() => $"UDPClient[{GetHashCode()}]({SafeLocalEndPoint}=>{SafeRemoteEndPoint})";

    private bool OnReceivedData(byte[]? data, int len, IPEndPoint? endPt)
    {
        if (data == null)
            OnListenerClosed();
        if (Closed || data == null)
            return true;
        var isPeer = endPt!.Equals(Volatile.Read(ref remotePt));
        if (!isPeer && !autoUpdateAddress)
            return false;

        var now = Now;
        ReliableConnection.ReceiveResult receiveResult;
        lock (gate)
        {
            receiveResult = connection.Receive(data.AsSpan(0, len), now);
            MoveOverflow();
        }
        if (receiveResult == ReliableConnection.ReceiveResult.Ignored)
            LogFirstIgnoredDatagram(len, endPt);
        if (receiveResult == ReliableConnection.ReceiveResult.Ignored || receiveResult == ReliableConnection.ReceiveResult.CloseDatagram && !receivedData)
            return false;
        if (receiveResult == ReliableConnection.ReceiveResult.CloseDatagram)
        {
            Close();
            return true;
        }
        receivedData = true;
        if (!isPeer)
            Connect(endPt);
        DeliverMessages(now);
        taskProcessor.Refresh();
        return Closed;
    }

    /// <summary>Logs only the first datagram that the connection ignores, because other senders could fill the log.</summary>
    private void LogFirstIgnoredDatagram(int length, IPEndPoint from)
    {
        if (!hasLoggedIgnoredDatagram)
            LogService.LogWarning($"ReliableUDPClient::OnReceiveData: len == {length}, ignoring... from {from}");
        hasLoggedIgnoredDatagram = true;
    }

    /// <summary>
    /// Passes complete messages to the callback until the stream's buffer is full. The callback runs without the lock, because it may take long
    /// and would block other threads that send.
    /// </summary>
    private void DeliverMessages(long now)
    {
        while (!Closed && stream is not { IsFull: true })
        {
            PartialByteArray message;
            lock (gate)
            {
                if (!connection.TryRead(now, out message))
                    return;
            }
            InvokeCallback(message);
            lock (gate)
                connection.Release();
        }
    }

    /// <summary>Called when the stream's reader has made room again.</summary>
    private void DeliverWaitingMessages()
    {
        DeliverMessages(Now);
        taskProcessor.Refresh();
    }

    private void InvokeCallback(PartialByteArray message)
    {
        try
        {
            Volatile.Read(ref onReceived)?.Invoke(message);
        }
        catch (Exception error)
        {
            // Without the exception's message, which may contain parts of the received data.
            LogService.LogWarning($"Exception in ReliableUDPClient's callback for received messages: {error.GetType().Name}{Environment.NewLine}{error.StackTrace}");
        }
    }

    private readonly struct InternalAsyncResult(object? res, int len) : IAsyncResult
    {
        /// <summary>The number of bytes read or written; −1 if writing failed.</summary>
        public readonly int len = len;

        public object? AsyncState => res;

        public bool IsCompleted => true;

        public WaitHandle AsyncWaitHandle => throw new NotImplementedException();

        /// <summary>False, so that the caller uses the result that the callback receives, not the returned one.</summary>
        public bool CompletedSynchronously => false;
    }
}
