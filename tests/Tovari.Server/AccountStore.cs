using System.Security.Cryptography;
using System.Text;

namespace Tovari.Server;

/// <summary>All users, each in a file of his own.</summary>
public sealed class AccountBook(ServerFiles files, TimeService.IClock clock)
{
    private readonly Dictionary<long, Account> accounts = [];

    public IReadOnlyCollection<Account> All => accounts.Values;

    public Account? Find(long id) => accounts.GetValueOrDefault(id);

    /// <summary>The one who shows the right credential.</summary>
    public Account? Identify(UserCertification? certification)
        => certification is { Hash: { } hash } && Find(certification.UserId) is { IsSimulated: false } account
            && CryptographicOperations.FixedTimeEquals(account.SaltedHash, Salt(account.Id, hash))
                ? account
                : null;

    public UserCertification Create(string name)
    {
        var certification = MakeCertification(NextId());
        Add(new Account(certification.UserId, Salt(certification.UserId, certification.Hash!), NewPlayer(certification.UserId, name), clock)
        {
            InstallTime = clock.UtcNow,
        });
        return certification;
    }

    /// <summary>Another credential for the account. The former one is worth nothing any more.</summary>
    public UserCertification Renew(Account account)
    {
        var certification = MakeCertification(account.Id);
        account.SaltedHash = Salt(account.Id, certification.Hash!);
        Save(account);
        return certification;
    }

    /// <summary>A player of the server's own, with a base that came with the game.</summary>
    public Account CreateSimulated(Func<long, Player> makePlayer)
    {
        var id = NextId();
        var account = new Account(id, [], makePlayer(id), clock) { InstallTime = clock.UtcNow, IsSimulated = true };
        Add(account);
        return account;
    }

    public void Save(Account account)
    {
        files.Write($"account-{account.Id}", new Saved(
            Convert.ToBase64String(account.SaltedHash), Convert.ToBase64String(SavedRecord.Write(account.Player)), account.InstallTime, account.LastAccess,
            account.IsSimulated));
    }

    /// <summary>Forgets what has happened to the record since it was saved.</summary>
    public void Restore(Account account) => account.Player = SavedRecord.Read(Convert.FromBase64String(files.Read<Saved>($"account-{account.Id}")!.Record));

    public void Load()
    {
        foreach (var name in files.Find("account-"))
        {
            var (id, saved) = (long.Parse(name["account-".Length..]), files.Read<Saved>(name)!);
            accounts[id] = new Account(id, Convert.FromBase64String(saved.Secret), SavedRecord.Read(Convert.FromBase64String(saved.Record)), clock)
            {
                InstallTime = saved.InstallTime, LastAccess = saved.LastAccess, IsSimulated = saved.IsSimulated,
            };
        }
    }

    private static UserCertification MakeCertification(long id) => new() { UserId = id, Hash = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16)) };

    private static Player NewPlayer(long id, string name)
    {
        var player = new Player(id, name, fillField: true);
        player.InitializeCards(id, [.. Enumerable.Repeat(Player.INITIAL_CARD_ID, 10)]);
        return player;
    }

    private static byte[] Salt(long id, string hash) => SHA256.HashData(Encoding.UTF8.GetBytes($"{id}:{hash}"));

    private long NextId() => accounts.Count == 0 ? 1001 : accounts.Keys.Max() + 1;

    private void Add(Account account)
    {
        accounts.Add(account.Id, account);
        Save(account);
    }

    private record Saved(string Secret, string Record, DateTime InstallTime, DateTime LastAccess, bool IsSimulated);
}
