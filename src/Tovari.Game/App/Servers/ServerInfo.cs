using System.Net;
using Tovari.Engine;

namespace Tovari;

/// <summary>The addresses of one server environment, such as test or release.</summary>
public class ServerInfo
{
    private const string SettingsPath = "LocalData/VokSettings/Servers";
    private const string PackPath = "/tovari/{0}/dlc/android/";

    private readonly ServerEndpoint endpoint;

    private ServerInfo(ServerEndpoint endpoint) => this.endpoint = endpoint;

    internal static ServerSettings Settings => Resources2.LoadFromLocal<ServerSettings>(SettingsPath, allowNull: false)!;

    public ConnectServerType ServerType => endpoint.Type;

    /// <summary>Resolved on each access, which may take seconds: never read it on the main thread.</summary>
    public IPAddress[] Address => endpoint.Host.Length == 0 ? GetLocalIpAddresses() : NetworkUtils.GetIpAddressesByHostname(endpoint.Host);

    public int MainPort => endpoint.Port;

    /// <summary>Whether the server is reached over TCP, such as through an encrypted tunnel.</summary>
    public bool IsStream => endpoint.IsStream;

    public int NotifyPort => MainPort + 3;

    /// <summary>Base address of the content packs.</summary>
    public string DLCAddress => GetDLCURL(ServerType);

    /// <summary>Throws an exception if there is no server of this type.</summary>
    public static ServerInfo GetServerInfo(ConnectServerType serverType)
        => (GameEnvironment.OwnServer is { } own && own.Type == serverType ? own : Settings.Find(serverType)) is { Port: > 0 } known
            ? new ServerInfo(known)
            : throw new InvalidOperationException("Unknown server type: " + serverType);

    public static IPAddress[] GetLocalIpAddresses() => [IPAddress.IPv6Loopback, IPAddress.Loopback];

    public static string GetDLCURL(ConnectServerType serverType) => URLTypeExtention.StaticServer + string.Format(PackPath, GetServerTypePath(serverType));

    /// <summary>Returns the folder that belongs to this server type on the server for web pages and content.</summary>
    public static string GetServerTypePath(ConnectServerType serverType)
        => (Settings.Find(serverType) ?? Settings.Find(ConnectServerType.TEST))!.Path;

    public string GetURL(URLType urlType, params object[] args)
        => string.Format(urlType.GetURLFormat(), [GetServerTypePath(ServerType), .. args]);
}

/// <summary>The servers that a build can use.</summary>
[TemplateRecord]
public class ServerSettings
{
    /// <summary>Base address of web pages and content packs, with the scheme.</summary>
    public string StaticServer { get; set; } = "";

    /// <summary>The address to which players can write. Empty if there is none.</summary>
    public string MailAddress { get; set; } = "";

    /// <summary>Address of the official website. Players see no link to it if it is empty.</summary>
    public string OfficialSite { get; set; } = "";

    public string TwitterPage { get; set; } = "";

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

    public bool IsStream { get; set; }
}
