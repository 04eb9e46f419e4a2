namespace Tovari.Server;

/// <summary>
/// Answers one client's requests to one service. To add a service, derive a class from this one and implement the service's interface.
/// </summary>
public abstract class ServiceHandler
{
    public ClientSession Session { get; internal set; } = null!;

    protected GameServer Server => Session.Server;

    protected Account Account => Session.Account ?? throw new VokServiceException("ログインしていません。");

    protected Player Player => Account.Player;

    /// <summary>Required by <see cref="Service"/>. This server never calls it.</summary>
    public void Initialize(object clientSession, PlayerService playerService)
    {
    }

    /// <summary>Called when the user's session ends, before his record is saved.</summary>
    public virtual void Close()
    {
    }

    /// <summary>Saves the user's record. All unsaved changes are lost if a request fails.</summary>
    protected void Save() => Server.Accounts.Save(Account);
}

/// <summary>Creates the handler for a service, given the service's interface.</summary>
internal static class ServiceHandlers
{
    private static readonly Dictionary<Type, Type> types = typeof(ServiceHandler).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(ServiceHandler)) && !type.IsAbstract)
        .SelectMany(static type => type.GetInterfaces().Select(service => (service, type)))
        .Where(static pair => pair.service != typeof(Service))
        .ToDictionary(static pair => pair.service, static pair => pair.type);

    public static object Create(Type service, ClientSession session)
    {
        if (!types.TryGetValue(service, out var type))
            throw new VokServiceException($"The server doesn't implement {service.Name}");
        var handler = (ServiceHandler)Activator.CreateInstance(type)!;
        handler.Session = session;
        return handler;
    }
}
