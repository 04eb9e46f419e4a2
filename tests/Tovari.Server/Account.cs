namespace Tovari.Server;

/// <summary>One user: his record, and what only the server knows of him. Only the server's thread touches it.</summary>
public sealed class Account(long id, byte[] secret, Player player)
{
    public long Id { get; } = id;

    /// <summary>Of the credential, never the credential itself.</summary>
    public byte[] SaltedHash { get; } = secret;

    public Player Player { get; } = player;

    /// <summary>What model code finds behind its static names while it works for this user.</summary>
    public SessionState Game { get; } = new() { Player = player };

    public DateTime InstallTime { get; init; }

    public DateTime LastAccess { get; set; }

    /// <summary>Simulated ones act on a timer, and nobody logs in as them.</summary>
    public bool IsSimulated { get; init; }

    /// <summary>Null while he is away.</summary>
    public ClientSession? Session { get; set; }
}
