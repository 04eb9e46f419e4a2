using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Tovari;

/// <summary>Accepts logins over UDP. Each accepted connection has its own socket. Clients also use the static methods.</summary>
/// <param name="onConnected">
/// Returns the server's end of the connection for a user id and a connection number, or null to refuse it. Its encryption string must come from
/// <see cref="GetFinalPass"/>, and <c>autoUpdateAddress</c> must be set.
/// </param>
/// <param name="getPassFunc">Returns <see cref="GetNewConnectionPass"/> for a user id; an empty array for an unknown user.</param>
public sealed class UDPListener(Func<long, uint, ReliableUDPClient?> onConnected, Func<long, byte[]> getPassFunc) : IDisposable
{
    /// <summary>The first bytes of a login.</summary>
    public const uint KEY = 0x4C56_6F54;

    /// <summary>The last byte of a reply.</summary>
    public const byte REPLY_TAG = 0xA7;

    /// <summary>Sent to the client instead of a port if a valid login is refused.</summary>
    public const ushort REFUSED_PORT = 0xFFFF;

    // Arbitrary, but the server and its clients must use the same value.
    private const uint SEQUENCE_MASK = 0x5BD1_E995;

    /// <summary>The position of the pass in a login, after the key, the connection number and the user id.</summary>
    private const int PASS_OFFSET = 16;

    private readonly Dictionary<(long UserId, uint ConnSeq), ReliableUDPClient> connections = [];
    private Socket? socket;
    private IPAddress ipAddress = IPAddress.Any;
    private volatile bool isDisposed;

    public int Port { get; private set; }

    /// <summary>Returns the hash that a login must contain to prove the user's identity.</summary>
    public static byte[] GetNewConnectionPass(long userId, string certData) => MD5.HashData(Encoding.UTF8.GetBytes($"{userId}:{certData}"));

    public static byte[] GetLoginBytes(long userId, string certData, uint connSeq)
    {
        var login = new byte[PASS_OFFSET + MD5.HashSizeInBytes];
        BinaryPrimitives.WriteUInt32LittleEndian(login, KEY);
        BinaryPrimitives.WriteUInt32LittleEndian(login.AsSpan(4), connSeq);
        BinaryPrimitives.WriteInt64LittleEndian(login.AsSpan(8), userId);
        GetNewConnectionPass(userId, certData).CopyTo(login, PASS_OFFSET);
        return login;
    }

    public static byte GetParity(uint val) => (byte)(val ^ (val >> 8) ^ (val >> 16) ^ (val >> 24));

    /// <summary>Returns the connection's encryption string. Both ends calculate it, so the login and its reply don't contain it.</summary>
    public static string GetFinalPass(string hash, uint connSeq)
    {
        var text = new byte[sizeof(uint) + Encoding.UTF8.GetByteCount(hash)];
        BinaryPrimitives.WriteUInt32LittleEndian(text, connSeq ^ SEQUENCE_MASK);
        Encoding.UTF8.GetBytes(hash, text.AsSpan(sizeof(uint)));
        return Convert.ToBase64String(MD5.HashData(text));
    }

    /// <param name="port">The local port; below 1 for any free one.</param>
    public void Initialize(IPAddress localAddress, int port)
    {
        ipAddress = localAddress;
        socket = ReliableUDPClient.CreateUDPSocket(localAddress, port);
        Port = ((IPEndPoint)socket.LocalEndPoint!).Port;
        new AsyncObjectListener(socket, OnReceivedData).TryInitialize();
    }

    /// <summary>Stops accepting logins. Existing connections stay open.</summary>
    public void Dispose()
    {
        isDisposed = true;
        socket?.Dispose();
    }

    private bool OnReceivedData(byte[]? data, int len, IPEndPoint? endPt)
    {
        if (data == null || endPt == null)
        {
            Reopen();
            return true;
        }
        if (!TryReadLogin(data.AsSpan(0, len), endPt, out var userId, out var connSeq))
            return false;

        var port = GetOrCreateConnection(userId, connSeq, endPt) is { } client ? ((IPEndPoint)client.Client.LocalEndPoint!).Port : REFUSED_PORT;
        var reply = new byte[sizeof(uint)];
        BinaryPrimitives.WriteUInt32LittleEndian(reply, (uint)port | ((uint)GetParity(connSeq) << 16) | ((uint)REPLY_TAG << 24));
        // Sent twice, because one may get lost.
        Send(reply, endPt);
        Send(reply, endPt);
        return false;
    }

    private bool TryReadLogin(ReadOnlySpan<byte> login, IPEndPoint from, out long userId, out uint connSeq)
    {
        (userId, connSeq) = (0, 0);
        if (login.Length < PASS_OFFSET)
            return LogRefusal($"Invalid length ({login.Length}) packet from {from}");
        var key = BinaryPrimitives.ReadUInt32LittleEndian(login);
        if (key != KEY)
            return LogRefusal($"Invalid key ({key}) packet from {from}");

        connSeq = BinaryPrimitives.ReadUInt32LittleEndian(login[4..]);
        userId = BinaryPrimitives.ReadInt64LittleEndian(login[8..]);
        var pass = getPassFunc(userId);
        if (login.Length != PASS_OFFSET + pass.Length)
            return LogRefusal($"Invalid pass length ({login.Length} vs {PASS_OFFSET + pass.Length}) packet from {from}");
        // In constant time, so that an attacker can't see from the duration how much of a guess is right.
        return pass.Length > 0 && CryptographicOperations.FixedTimeEquals(login[PASS_OFFSET..], pass) || LogRefusal($"Wrong login hash in the packet from {from}");
    }

    private static bool LogRefusal(string warning)
    {
        LogService.LogWarning(warning);
        return false;
    }

    /// <summary>
    /// Returns the connection for a login. Clients repeat a login until they receive the reply, so a login with the same number gets the same
    /// connection while that is open.
    /// </summary>
    private ReliableUDPClient? GetOrCreateConnection(long userId, uint connSeq, IPEndPoint from)
    {
        foreach (var (key, old) in connections)
        {
            if (old.Closed)
                connections.Remove(key);
        }
        if (connections.TryGetValue((userId, connSeq), out var existing))
            return existing;
        if (onConnected(userId, connSeq) is not { } client)
            return null;
        // The wrong port is a placeholder: the right one is only known when the client sends from its new socket.
        client.Connect(from.Address, from.Port ^ 1);
        return connections[(userId, connSeq)] = client;
    }

    private void Send(byte[] reply, IPEndPoint to)
    {
        try
        {
            socket!.SendTo(reply, to);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The client will repeat its login.
        }
    }

    /// <summary>Called when the socket no longer receives datagrams. Replaces it, unless <see cref="Dispose"/> has closed it.</summary>
    private void Reopen()
    {
        if (isDisposed)
            return;
        try
        {
            socket?.Dispose();
            Initialize(ipAddress, Port);
        }
        catch (Exception error)
        {
            LogService.LogWarning("Exception when trying to re-initialize UDPListener: " + error.Message);
        }
    }
}
