using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>A TCP connection as an alternative to <see cref="ReliableUDPClient"/>, for example through an encrypted tunnel.</summary>
public sealed class TcpClientWrapper(TcpClient client) : IPClient
{
    public Socket Client => client.Client;

    public bool Connected => client.Connected;

    public bool Closed => client.Client == null;

    public IPAddress RemoteAddress { get; } = ((IPEndPoint)client.Client.RemoteEndPoint!).Address;

    public string EncryptionHash => "";

    /// <summary>Returns null if none of the addresses can be reached.</summary>
    public static async Task<TcpClientWrapper?> ConnectAsync(IPAddress[] addresses, int port)
    {
        var client = new TcpClient();
        try
        {
            await client.ConnectAsync(addresses, port).ConfigureAwait(false);
            return new TcpClientWrapper(client);
        }
        catch (Exception error)
        {
            client.Dispose();
            LogService.LogWarning($"TransportCommandExecutor::DoSession::{error.GetType().Name}: {error.Message}");
            return null;
        }
    }

    public void Update(DateTime utcNow)
    {
    }

    public Stream GetStream() => client.GetStream();

    /// <summary>Only closes the socket, because TCP itself then notifies the peer.</summary>
    public void NotifyAndClose() => Close();

    public void Close() => client.Dispose();
}
