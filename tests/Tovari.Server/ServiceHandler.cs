namespace Tovari.Server;

/// <summary>Where one client's requests to one service are answered. To add a service, derive a class from this and implement its interface.</summary>
public abstract class Desk
{
    public ClientSession Session { get; internal set; } = null!;

    protected GameServer Server => Session.Server;

    protected Account Account => Session.Account ?? throw new VokServiceException("ログインしていません。");

    protected Player Player => Account.Player;

    public void Initialize(object clientSession, PlayerService playerService)
    {
    }

    /// <summary>The user leaves. His record is saved afterwards.</summary>
    public virtual void Close()
    {
    }

    /// <summary>Call it after each change of the user's record.</summary>
    protected void Save() => Server.Accounts.Save(Account);
}

/// <summary>Finds the desk for a service by its interface.</summary>
internal static class Desks
{
    private static readonly Dictionary<Type, Type> types = typeof(Desk).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(Desk)) && !type.IsAbstract)
        .SelectMany(static type => type.GetInterfaces().Select(service => (service, type)))
        .Where(static pair => pair.service != typeof(Service))
        .ToDictionary(static pair => pair.service, static pair => pair.type);

    public static object Create(Type service, ClientSession session)
    {
        if (!types.TryGetValue(service, out var type))
            throw new VokServiceException($"The server has no {service.Name}");
        var desk = (Desk)Activator.CreateInstance(type)!;
        desk.Session = session;
        return desk;
    }
}
