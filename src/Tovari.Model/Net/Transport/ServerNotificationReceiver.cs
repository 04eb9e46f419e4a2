using System.Collections.Concurrent;
using System.Net;

namespace Tovari;

/// <summary>Receives notifications over a network connection.</summary>
public sealed class ServerNotificationReceiver : NotificationReceiver
{
    private readonly ConcurrentQueue<object> notifications = [];
    private volatile IPClient? connection;
    private volatile bool isClosed;

    /// <param name="server">The server's address for notifications.</param>
    /// <param name="udp">False for TCP, where the credential is sent as the first message.</param>
    public ServerNotificationReceiver(IPEndPoint server, UserCertification certification, bool udp = true)
    {
        if (udp)
            NetworkUtils.ConnectToUDPAsync(OnConnected, server, certification, null, NetworkUtils.MAX_ATTEMPTS);
        else
            _ = ConnectToTcpAsync(server, certification);
    }

    public override bool IsDisconnection => isClosed;

    public override void Update(DateTime utcNow)
    {
        connection?.Update(utcNow);
        if (connection is { Connected: false })
            Close();
    }

    public override object? GetNotification() => notifications.TryDequeue(out var notification) ? notification : null;

    /// <summary>Notifications that have already arrived can still be read.</summary>
    public override void Close()
    {
        if (!isClosed && connection != null)
            LogService.LogOnClient("Close notification receiver.");
        isClosed = true;
        connection?.NotifyAndClose();
    }

    private async Task ConnectToTcpAsync(IPEndPoint server, UserCertification certification)
    {
        if (await TcpClientWrapper.ConnectAsync([server.Address], server.Port).ConfigureAwait(false) is not { } client)
        {
            Close();
            return;
        }
        OnConnected(client);
        try
        {
            new ObjectStream(client.GetStream(), false).Write(certification);
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException or InvalidOperationException)
        {
            LogService.LogWarning($"{nameof(NotificationReceiver)} closed at OnConnected due to: {error}");
            Close();
        }
    }

    private void OnConnected(IPClient? client)
    {
        if (client == null)
        {
            LogService.LogWarning("NotificationReceiver::Failed to ConnectToUDP!");
            Close();
            return;
        }
        connection = client;
        new ObjectStream(client.GetStream(), false).Listen(ReadNotification, Close);
        // Close may have been called before the connection was established.
        if (isClosed)
            Close();
    }

    private void ReadNotification(byte[] message)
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
            // A newer server may send types that don't exist in this version. Later notifications aren't affected.
            LogService.LogWarning("NotificationReceiver::Read: " + error.GetType().Name);
        }
    }
}
