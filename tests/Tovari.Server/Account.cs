namespace Tovari.Server;

/// <summary>One user: his record, and what only the server knows of him. Only the server's thread touches it.</summary>
public sealed class Account
{
    public Account(long id, byte[] secret, Player player, TimeService.IClock clock)
    {
        (Id, SaltedHash, Game) = (id, secret, new SessionState { Clock = clock });
        Player = player;
    }

    public long Id { get; }

    /// <summary>Of the credential, never the credential itself.</summary>
    public byte[] SaltedHash { get; internal set; }

    public Player Player
    {
        get => Game.Player!;
        set
        {
            // The client's copy stays what it is.
            value.Field.ContinueIds(Game.Player?.Field);
            Game.Player = value;
            // Many rules ask the base.
            value.Field.InitializeCommonContext(value, false, value.MapElementMasterType);
        }
    }

    /// <summary>What model code finds behind its static names while it works for this user.</summary>
    public SessionState Game { get; }

    internal OrderTimes OrderTimes { get; } = new();

    public DateTime InstallTime { get; init; }

    /// <summary>Now, for whoever plays.</summary>
    public DateTime LastAccess { get => Session == null ? field : Game.Clock!.UtcNow; set; }

    /// <summary>Simulated ones act on a timer, and nobody logs in as them.</summary>
    public bool IsSimulated { get; init; }

    /// <summary>Null while he is away.</summary>
    public ClientSession? Session { get; set; }

    /// <summary>A connection that isn't let in while his town is attacked. It hears when that is over.</summary>
    public ClientSession? Waiting { get; set; }
}
