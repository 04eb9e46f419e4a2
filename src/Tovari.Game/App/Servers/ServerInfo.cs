using System.Net;
using Tovari.Engine;

namespace Tovari;

/// <summary>The addresses of one server environment, such as test or release.</summary>
public class ServerInfo
{
    private const string SettingsPath = "LocalData/VokSettings/Servers";

    /// <summary>Folder of the content packs on the content server. {0} is the folder of the server type.</summary>
    private const string PackPathFormat = "/tovari/{0}/dlc/android/";

    private readonly ServerEndpoint endpoint;

    private ServerInfo(ServerEndpoint endpoint) => this.endpoint = endpoint;

    internal static ServerSettings Settings => Resources2.LoadFromLocal<ServerSettings>(SettingsPath, allowNull: false)!;

    public ConnectServerType ServerType => endpoint.Type;

    /// <summary>The IP addresses of the server. Must not be read on the main thread, because resolving the host name may take seconds.</summary>
    public IPAddress[] Address => endpoint.Host.Length == 0 ? GetLocalIpAddresses() : NetworkUtils.GetIpAddressesByHostname(endpoint.Host);

    public int MainPort => endpoint.Port;

    /// <summary>Whether the client connects to the server over TCP instead of UDP, for example through an encrypted tunnel.</summary>
    public bool UsesTcp => endpoint.UsesTcp;

    public int NotifyPort => MainPort + 3;

    /// <summary>Base address of the content packs.</summary>
    public string DLCAddress => GetDLCURL(ServerType);

    /// <summary>Returns the server of this type. If there is none, throws an exception.</summary>
    public static ServerInfo GetServerInfo(ConnectServerType serverType)
        => (GameEnvironment.CustomServer is { } customServer && customServer.Type == serverType ? customServer : Settings.Find(serverType)) is { Port: > 0 } found
            ? new ServerInfo(found)
            : throw new InvalidOperationException("Unknown server type: " + serverType);

    public static IPAddress[] GetLocalIpAddresses() => [IPAddress.IPv6Loopback, IPAddress.Loopback];

    public static string GetDLCURL(ConnectServerType serverType) => URLTypeExtention.ContentServerAddress + string.Format(PackPathFormat, GetServerTypePath(serverType));

    /// <summary>Returns the folder of this server type on the content server. A type without settings uses the folder of TEST.</summary>
    public static string GetServerTypePath(ConnectServerType serverType)
        => (Settings.Find(serverType) ?? Settings.Find(ConnectServerType.TEST))!.Path;

    public string GetURL(URLType urlType, params object[] args)
        => string.Format(urlType.GetURLFormat(), [GetServerTypePath(ServerType), .. args]);
}

/// <summary>The addresses of the game's servers and web pages.</summary>
[TemplateRecord]
public class ServerSettings
{
    /// <summary>Base address of web pages and content packs, with the scheme.</summary>
    public string StaticServer { get; set; } = "";

    /// <summary>The e-mail address for questions of players; empty if there is none.</summary>
    public string MailAddress { get; set; } = "";

    /// <summary>Address of the official website; empty to show no link to it.</summary>
    public string OfficialSite { get; set; } = "";

    public string TwitterPage { get; set; } = "";

    public List<ServerEndpoint> Servers { get; set; } = [];

    public ServerEndpoint? Find(ConnectServerType type) => Servers.Find(server => server.Type == type);
}

[TemplateRecord]
public class ServerEndpoint
{
    public ConnectServerType Type { get; set; }

    /// <summary>The host name or IP address; empty for this machine.</summary>
    public string Host { get; set; } = "";

    /// <summary>The port; 0 if there is no server of this type.</summary>
    public int Port { get; set; }

    /// <summary>The folder of this server type on the content server.</summary>
    public string Path { get; set; } = "";

    public bool UsesTcp { get; set; }
}
