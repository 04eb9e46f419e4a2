using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>A network connection over UDP or TCP.</summary>
public interface IPClient
{
    Socket Client { get; }

    bool Connected { get; }

    bool Closed { get; }

    IPAddress RemoteAddress { get; }

    /// <summary>The connection's encryption string; empty if there is none.</summary>
    string EncryptionHash { get; }

    /// <summary>Runs the timers. Must be called regularly, for example once per frame.</summary>
    void Update(DateTime utcNow);

    Stream GetStream();

    /// <summary>Closes the connection and notifies the peer, which would otherwise wait for its time-out.</summary>
    void NotifyAndClose();

    void Close();
}
