using System.Diagnostics;
using System.Net;

namespace Tovari;

/// <summary>Opens the connections to a server.</summary>
public class ServerConnector
{
    private ServerSession? session;

    /// <summary>The current time for the timers of connections.</summary>
    public virtual DateTime UtcNow => ReliableUDPClient.Time.GetUtcNow().UtcDateTime;

    /// <summary>Returns the time since a timestamp of <see cref="Stopwatch"/>.</summary>
    public virtual TimeSpan GetAge(long timestamp) => Stopwatch.GetElapsedTime(timestamp);

    /// <summary>Returns a new session immediately. Requests are sent when the session is connected.</summary>
    /// <param name="onConnected">Called when the session is connected; may run on a background thread.</param>
    public virtual TransportCommandExecutor Connect(ServerInfo server, Action onConnected)
    {
        var newSession = session = new ServerSession(onConnected);
        // On a background thread, because resolving the name of the server may take seconds.
        Task.Run(() => Connect(newSession, server));
        return newSession;
    }

    /// <summary>Opens the connection on which the server sends notifications to the user.</summary>
    public virtual NotificationReceiver OpenNotificationConnection(ServerInfo server, UserCertification certification)
        // Uses the address to which the session is connected, because other addresses of the server may be unreachable.
        => new ServerNotificationReceiver(new IPEndPoint(session!.Connection!.RemoteAddress, server.NotifyPort), certification, !server.UsesTcp);

    private static void Connect(ServerSession session, ServerInfo server)
    {
        try
        {
            session.Connect(server.Address, server.MainPort, !server.UsesTcp);
        }
        catch (Exception error)
        {
            LogService.LogWarning("Can't connect to the server: " + error.Message);
            session.Close();
        }
    }
}
