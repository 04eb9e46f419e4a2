using System.Diagnostics;
using System.Net;

namespace Tovari;

/// <summary>Opens the connections with a server.</summary>
public class ServerLink
{
    private ServerSession? session;

    /// <summary>The clock by which connections run their timers.</summary>
    public virtual DateTime UtcNow => ReliableUDPClient.Time.GetUtcNow().UtcDateTime;

    /// <summary>How long ago something was heard.</summary>
    public virtual TimeSpan GetAge(long timestamp) => Stopwatch.GetElapsedTime(timestamp);

    /// <summary>Gives the session at once; it can be used when it is connected.</summary>
    /// <param name="connected">Runs on the thread that learns of it.</param>
    public virtual TransportCommandExecutor Connect(ServerInfo server, Action connected)
    {
        var opened = session = new ServerSession(connected);
        // The name of a server may take seconds to look up.
        Task.Run(() => Connect(opened, server));
        return opened;
    }

    /// <summary>Lets the server speak by itself to a user that has logged in.</summary>
    public virtual NotificationReceiver Listen(ServerInfo server, UserCertification certification)
        // The session has proved which of the server's addresses can be reached.
        => new ServerNotificationReceiver(new IPEndPoint(session!.Line!.RemoteAddress, server.NotifyPort), certification, !server.IsStream);

    private static void Connect(ServerSession session, ServerInfo server)
    {
        try
        {
            session.Connect(server.Address, server.MainPort, !server.IsStream);
        }
        catch (Exception error)
        {
            LogService.LogWarning("The server wasn't found: " + error.Message);
            session.Close();
        }
    }
}
