using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>Finds the addresses of a server and opens connections to it.</summary>
public static class NetworkUtils
{
    /// <summary>The maximum number of attempts to connect. Each can take ten seconds.</summary>
    public const int MAX_ATTEMPTS = 3;

    private const int REPLY_LENGTH = 4;
    private const int BUFFER_SIZE = 64;

    private static readonly TimeSpan TIMEOUT_SPAN = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan LOGIN_REPEAT_SPAN = TimeSpan.FromSeconds(0.5);

    private static int connectionCounter = RandomUtils.RangeNonSync(0, int.MaxValue);

    public static bool ShouldUseIPv6() => Socket.OSSupportsIPv6 || !CanUseIPv4();

    public static bool CanUseIPv4() => Socket.OSSupportsIPv4;

    /// <summary>Returns at most one IPv4 and one IPv6 address, in the order in which the system returns them. May block for seconds.</summary>
    public static IPAddress[] GetIpAddressesByHostname(string hostname)
    {
        var (useIPv6, useIPv4) = (ShouldUseIPv6(), CanUseIPv4());
        var all = Dns.GetHostAddresses(hostname);
        LogService.LogWarning($"GetIpAddressByHostname({hostname}): Should use v6? {useIPv6}, results {CommandUtils.ArrayToString(all)}");
        return SelectAddresses(all, useIPv6, useIPv4);
    }

    /// <summary>Connects on a background thread.</summary>
    /// <param name="callback">Receives the connected client, or null if all attempts have failed. Called on a background thread.</param>
    /// <param name="onReceive">Receives the server's messages; null to read them from the client's stream.</param>
    public static async void ConnectToUDPAsync(Action<ReliableUDPClient?> callback, IPEndPoint endPt, UserCertification cert,
        Action<PartialByteArray>? onReceive, int attempts)
    {
        await Task.CompletedTask.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        ReliableUDPClient? client = null;
        for (; attempts > 0 && client == null; attempts--)
            client = await ConnectOnceAsync(endPt, cert, onReceive).ConfigureAwait(false);
        try
        {
            callback(client);
        }
        catch (Exception error)
        {
            LogService.LogWarning("Exception in the callback of ConnectToUDPAsync: " + error);
        }
    }

    /// <summary>Tries to connect once, and blocks for up to ten seconds. Returns null on failure.</summary>
    public static ReliableUDPClient? ConnectToUDPBlocking(IPEndPoint endPt, UserCertification cert, Action<PartialByteArray>? onReceive)
        => ConnectOnceAsync(endPt, cert, onReceive).GetAwaiter().GetResult();

    /// <summary>Opens a connection to the port in the server's reply.</summary>
    /// <param name="socket">The socket of the handshake. Closed on success, because the connection has its own.</param>
    /// <param name="needRetry">Whether the datagram wasn't a valid reply, so that the caller must wait for another one.</param>
    /// <returns>Null if the datagram wasn't a valid reply, or if the server has refused the connection.</returns>
    public static ReliableUDPClient? GetUDPClientFromReply(Socket socket, byte[] buff, int len, IPEndPoint endPt, uint connSeq,
        Action<PartialByteArray>? onReceive, string hash, out bool needRetry)
    {
        var parity = UDPListener.GetParity(connSeq);
        var problem = len != REPLY_LENGTH ? $"size to ConnectToUDP? {len} data {string.Concat(buff.Take(len).Select(static value => $"{value:X} "))} --- expected parity {parity}"
            : buff[3] != UDPListener.REPLY_TAG ? $"reply to ConnectToUDP? 0x{buff[0]:X}"
            : buff[2] != parity ? $"parity at ConnectToUDP? 0x{buff[0]:X}"
            : null;
        needRetry = problem != null;
        if (needRetry)
        {
            LogService.LogWarning("Got unexpected " + problem);
            return null;
        }
        var port = BinaryPrimitives.ReadUInt16LittleEndian(buff);
        if (port == UDPListener.REFUSED_PORT)
        {
            LogService.LogWarning("Got -1 port at ConnectToUDP?");
            return null;
        }

        socket.Dispose();
        var client = new ReliableUDPClient(onReceive, true);
        client.Initialize(UDPListener.GetFinalPass(hash, connSeq), false, GetAnyAddress(endPt), -1);
        client.Connect(endPt.Address, port);
        return client;
    }

    internal static IPAddress[] SelectAddresses(IPAddress[] all, bool useIPv6, bool useIPv4)
    {
        if (all.Length == 0)
            throw new IOException("Nothing returned by GetHostAddresses? Perhaps no local IPv6 support?");
        var selected = all.Where(a => a.AddressFamily == AddressFamily.InterNetworkV6 ? useIPv6 : useIPv4).DistinctBy(a => a.AddressFamily).ToArray();
        return selected.Length > 0 ? selected : [all[0]];
    }

    private static async Task<ReliableUDPClient?> ConnectOnceAsync(IPEndPoint endPt, UserCertification cert, Action<PartialByteArray>? onReceive)
    {
        // The time limit applies to the whole attempt rather than to each reply, because another program could send invalid replies forever.
        using var timeout = new CancellationTokenSource(TIMEOUT_SPAN);
        try
        {
            var hash = cert.Hash ?? "";
            var connSeq = (uint)Interlocked.Increment(ref connectionCounter);
            using var socket = ReliableUDPClient.CreateUDPSocket(GetAnyAddress(endPt), 0);
            _ = SendLoginsAsync(socket, UDPListener.GetLoginBytes(cert.UserId, hash, connSeq), endPt, timeout);
            var buffer = new byte[BUFFER_SIZE];
            while (true)
            {
                var reply = await socket.ReceiveFromAsync(buffer, new IPEndPoint(GetAnyAddress(endPt), 0), timeout.Token).ConfigureAwait(false);
                // Ignores replies from other addresses, which could direct the client to a wrong port.
                if (!reply.RemoteEndPoint.Equals(endPt))
                    continue;
                var client = GetUDPClientFromReply(socket, buffer, reply.ReceivedBytes, endPt, connSeq, onReceive, hash, out var needRetry);
                if (!needRetry)
                    return client;
            }
        }
        catch (Exception error)
        {
            if (error is not OperationCanceledException)
                LogService.LogWarning("Exception at Connect_Callback: " + error.Message);
            return null;
        }
        finally
        {
            await timeout.CancelAsync().ConfigureAwait(false);
        }
    }

    /// <summary>Sends the login repeatedly until the attempt is over. The server recognizes repeated logins by their connection number.</summary>
    private static async Task SendLoginsAsync(Socket socket, byte[] login, IPEndPoint endPt, CancellationTokenSource timeout)
    {
        try
        {
            while (true)
            {
                await socket.SendToAsync(login, endPt, timeout.Token).ConfigureAwait(false);
                await Task.Delay(LOGIN_REPEAT_SPAN, timeout.Token).ConfigureAwait(false);
            }
        }
        catch (Exception error) when (error is OperationCanceledException or ObjectDisposedException)
        {
            // The attempt is over.
        }
        catch (Exception error)
        {
            LogService.LogWarning("Exception at ConnectToUDP::SendTo: " + error.Message);
            await timeout.CancelAsync().ConfigureAwait(false);
        }
    }

    private static IPAddress GetAnyAddress(IPEndPoint endPt) =>
        endPt.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any;
}
