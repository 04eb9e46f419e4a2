using System.Collections.Concurrent;
using System.Net;

namespace Tovari;

/// <summary>The notices over a real line.</summary>
public sealed class ServerNotificationReceiver : NotificationReceiver
{
    private readonly ConcurrentQueue<object> notifications = [];
    private volatile ReliableUDPClient? line;
    private volatile bool isClosed;

    /// <param name="server">Where the server speaks by itself.</param>
    public ServerNotificationReceiver(IPEndPoint server, UserCertification certification)
        => NetworkUtils.ConnectToUDPAsync(Begin, server, certification, null, NetworkUtils.ATTEMPTS);

    public override bool IsDisconnection => isClosed;

    public override void Update(DateTime utcNow)
    {
        line?.Update(utcNow);
        if (line is { Connected: false })
            Close();
    }

    public override object? GetNotification() => notifications.TryDequeue(out var notification) ? notification : null;

    /// <summary>What has come can still be taken.</summary>
    public override void Close()
    {
        isClosed = true;
        line?.Leave();
    }

    private void Begin(ReliableUDPClient? connected)
    {
        if (connected == null)
        {
            LogService.LogWarning("NotificationReceiver::Failed to ConnectToUDP!");
            Close();
            return;
        }
        line = connected;
        new ObjectStream(connected.GetStream(), false).Listen(Read, Close);
        // It may have been closed before there was a line to close.
        if (isClosed)
            Close();
    }

    private void Read(byte[] message)
    {
        try
        {
            if (SerializeUtils.GetObjectInternal(message) is { } notification)
                notifications.Enqueue(notification);
        }
        catch (Exception error)
        {
            // A newer server may tell what this program doesn't know yet. The next notice stands for itself.
            LogService.LogWarning("NotificationReceiver::Read: " + error.GetType().Name);
        }
    }
}
