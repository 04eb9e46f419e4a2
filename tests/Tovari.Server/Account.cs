namespace Tovari.Server;

/// <summary>
/// A user's record, with the data that only the server has about him. Use <see cref="GameServer.RunOnServer"/> to change it from outside the server.
/// </summary>
public sealed class Account
{
    public Account(long id, byte[] saltedHash, Player player, TimeService.IClock clock)
    {
        (Id, SaltedHash, ModelSession) = (id, saltedHash, new SessionState { Clock = clock });
        Player = player;
    }

    public long Id { get; }

    /// <summary>Salted hash of the credential that the client sends at login.</summary>
    public byte[] SaltedHash { get; internal set; }

    public Player Player
    {
        get => ModelSession.Player!;
        set
        {
            // Keeps the last ids of buildings, which aren't serialized, so that new buildings get the same ids as in the client's copy of the record.
            value.Field.CopyMaxIdsFrom(ModelSession.Player?.Field);
            ModelSession.Player = value;
            // Many rules work only after the field is initialized.
            value.Field.InitializeCommonContext(value, false, value.MapElementMasterType);
        }
    }

    /// <summary>
    /// The session that static properties of the model, such as <see cref="Tovari.Player.Instance"/>, use while the server works for this
    /// user.
    /// </summary>
    public SessionState ModelSession { get; }

    internal CommandTimes CommandTimes { get; } = new();

    public DateTime InstallTime { get; init; }

    /// <summary>When the user was last online: the current time if he still is.</summary>
    public DateTime LastAccess { get => Session == null ? field : ModelSession.Clock!.UtcNow; set; }

    /// <summary>Whether the server itself plays this account. Players can't log in to it.</summary>
    public bool IsSimulated { get; init; }

    /// <summary>Null while the user is offline.</summary>
    public ClientSession? Session { get; set; }

    /// <summary>The connection that can't log in yet because the user's town is under attack. It is notified when the attack ends.</summary>
    public ClientSession? WaitingSession { get; set; }
}
