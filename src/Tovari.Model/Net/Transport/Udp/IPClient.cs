using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>What a session needs of its connection.</summary>
public interface IPClient
{
    Socket Client { get; }

    bool Connected { get; }

    bool Closed { get; }

    IPAddress RemoteAddress { get; }

    /// <summary>The connection's encryption string; empty when it has none.</summary>
    string EncryptionHash { get; }

    /// <summary>Runs the timers; called once a frame.</summary>
    void Update(DateTime utcNow);

    Stream GetStream();

    /// <summary>Closes, and tells the peer, who would else wait for its time-out.</summary>
    void Leave();

    void Close();
}
