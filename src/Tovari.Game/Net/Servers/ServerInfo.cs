using System.Net;
using Tovari.Engine;

namespace Tovari;

/// <summary>Where the servers of one installation are.</summary>
public class ServerInfo(ConnectServerType serverType)
{
    private const string SettingsPath = "LocalData/VokSettings/Servers";
    private const string PackPath = "/tovari/{0}/dlc/android/";

    private IPAddress[]? address;

    internal static ServerSettings Settings => Resources2.LoadFromLocal<ServerSettings>(SettingsPath, allowNull: false)!;

    public ConnectServerType ServerType { get; } = serverType;

    /// <summary>Looked up when somebody wants to connect: pages of the web are found without it.</summary>
    public IPAddress[] Address => address ??= ServerType == ConnectServerType.LOCAL
        ? [IPAddress.IPv6Loopback, IPAddress.Loopback]
        : Dns.GetHostAddresses(GetEndpoint().Host);

    public int MainPort => GetEndpoint().Port;

    public int NotifyPort => MainPort + 3;

    /// <summary>Base address of the content packs.</summary>
    public string DLCAddress => URLTypeExtention.StaticServer + string.Format(PackPath, GetServerTypePath(ServerType));

    /// <summary>An exception for a type without a server.</summary>
    public static ServerInfo GetServerInfo(ConnectServerType serverType)
    {
        var info = new ServerInfo(serverType);
        info.GetEndpoint();
        return info;
    }

    /// <summary>The installation's folder on the server of pages and content.</summary>
    public static string GetServerTypePath(ConnectServerType serverType)
        => (Settings.Find(serverType) ?? Settings.Find(ConnectServerType.TEST))!.Path;

    public string GetURL(URLType urlType, params object[] args)
        => string.Format(urlType.GetURLFormat(), [GetServerTypePath(ServerType), .. args]);

    private ServerEndpoint GetEndpoint()
        => Settings.Find(ServerType) is { Port: > 0 } known ? known : throw new InvalidOperationException("Unknown server type: " + ServerType);
}

/// <summary>The servers that a build knows.</summary>
[TemplateRecord]
public class ServerSettings
{
    /// <summary>Where pages and content packs lie, with the scheme.</summary>
    public string StaticServer { get; set; } = "";

    public List<ServerEndpoint> Servers { get; set; } = [];

    public ServerEndpoint? Find(ConnectServerType type) => Servers.Find(server => server.Type == type);
}

[TemplateRecord]
public class ServerEndpoint
{
    public ConnectServerType Type { get; set; }

    public string Host { get; set; } = "";

    /// <summary>0 when there is no server to connect to.</summary>
    public int Port { get; set; }

    public string Path { get; set; } = "";
}
