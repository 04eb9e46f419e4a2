namespace Tovari;

/// <summary>Opens the connections with a server.</summary>
public class ServerLink
{
    /// <summary>Gives the session at once; it can be used when it is connected.</summary>
    /// <param name="connected">Runs on the thread that learns of it.</param>
    public virtual TransportCommandExecutor Connect(ServerInfo server, Action connected) => throw new NotImplementedException();

    /// <summary>Lets the server speak by itself to a user that has logged in.</summary>
    public virtual NotificationReceiver Listen(ServerInfo server, UserCertification certification) => throw new NotImplementedException();
}
