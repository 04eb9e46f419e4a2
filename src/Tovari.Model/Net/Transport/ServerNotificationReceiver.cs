using System.Collections.Concurrent;
using System.Net;

namespace Tovari;

/// <summary>Receives notifications over a network connection.</summary>
public sealed class ServerNotificationReceiver : NotificationReceiver
{
    private readonly ConcurrentQueue<object> notifications = [];
    private volatile IPClient? line;
    private volatile bool isClosed;

    /// <param name="server">The server's address for notifications.</param>
    /// <param name="udp">False for TCP, where the credential is sent as the first message.</param>
    public ServerNotificationReceiver(IPEndPoint server, UserCertification certification, bool udp = true)
    {
        if (udp)
            NetworkUtils.ConnectToUDPAsync(Begin, server, certification, null, NetworkUtils.ATTEMPTS);
        else
            _ = ConnectToTcpAsync(server, certification);
    }

    public override bool IsDisconnection => isClosed;

    public override void Update(DateTime utcNow)
    {
        line?.Update(utcNow);
        if (line is { Connected: false })
            Close();
    }

    public override object? GetNotification() => notifications.TryDequeue(out var notification) ? notification : null;

    /// <summary>Notifications that have already arrived can still be read.</summary>
    public override void Close()
    {
        if (!isClosed && line != null)
            LogService.LogOnClient("Close notification receiver.");
        isClosed = true;
        line?.Leave();
    }

    private async Task ConnectToTcpAsync(IPEndPoint server, UserCertification certification)
    {
        if (await TcpClientWrapper.ConnectAsync([server.Address], server.Port).ConfigureAwait(false) is not { } connected)
        {
            Close();
            return;
        }
        Begin(connected);
        try
        {
            new ObjectStream(connected.GetStream(), false).Write(certification);
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException or InvalidOperationException)
        {
            LogService.LogWarning($"{nameof(NotificationReceiver)} closed at OnConnected due to: {error}");
            Close();
        }
    }

    private void Begin(IPClient? connected)
    {
        if (connected == null)
        {
            LogService.LogWarning("NotificationReceiver::Failed to ConnectToUDP!");
            Close();
            return;
        }
        line = connected;
        new ObjectStream(connected.GetStream(), false).Listen(Read, Close);
        // Close may have been called before the connection was established.
        if (isClosed)
            Close();
    }

    private void Read(byte[] message)
    {
        try
        {
            if (SerializeUtils.GetObjectInternal(message) is not { } notification)
                return;
            LogService.LogOnClient("通知を受信 " + notification);
            notifications.Enqueue(notification);
        }
        catch (Exception error)
        {
            // A newer server may send types that this version doesn't know. Later notifications aren't affected.
            LogService.LogWarning("NotificationReceiver::Read: " + error.GetType().Name);
        }
    }
}
