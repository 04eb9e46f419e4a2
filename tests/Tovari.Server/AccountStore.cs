/*
 * Holds all accounts in a dictionary by user id and mirrors each in a file named after the id.
 * Load fills the dictionary from these files; Create and CreateSimulated go through Add, which
 * registers a new account and saves it at once. Later changes to an account reach its file only
 * through Save, and Restore uses that file to undo unsaved changes to the record. Credentials are
 * stored only as salted hashes, which Identify recomputes at login.
 */
using System.Security.Cryptography;
using System.Text;

namespace Tovari.Server;

/// <summary>Loads and saves all accounts, one file per user.</summary>
public sealed class AccountStore(ServerFiles files, TimeService.IClock clock)
{
    private readonly Dictionary<long, Account> accounts = [];

    public IReadOnlyCollection<Account> All => accounts.Values;

    public Account? Find(long id) => accounts.GetValueOrDefault(id);

    /// <summary>Returns the account that the credential belongs to; null if it is wrong.</summary>
    public Account? Identify(UserCertification? certification)
        => certification is { Hash: { } hash } && Find(certification.UserId) is { IsSimulated: false } account
            && CryptographicOperations.FixedTimeEquals(account.SaltedHash, ComputeSaltedHash(account.Id, hash))
                ? account
                : null;

    /// <summary>
    /// The returned certification is the only place where the credential exists in plain form. If
    /// the client loses it, RenewCredential has to make another.
    /// </summary>
    public UserCertification Create(string name)
    {
        var certification = CreateCertification(GetNextId());
        var player = GameLogicComponent.CreateNewPlayer(certification.UserId, name);
        // The hash must be computed with the id that the account gets, because Identify computes
        // it with account.Id.
        Add(new Account(player.Id, ComputeSaltedHash(player.Id, certification.Hash!), player, clock)
        {
            InstallTime = clock.UtcNow,
        });
        return certification;
    }

    /// <summary>Replaces the account's credential. The old one becomes invalid.</summary>
    public UserCertification RenewCredential(Account account)
    {
        var certification = CreateCertification(account.Id);
        account.SaltedHash = ComputeSaltedHash(account.Id, certification.Hash!);
        Save(account);
        return certification;
    }

    /// <summary>Creates an account that the server plays itself.</summary>
    public Account CreateSimulated(Func<long, Player> makePlayer)
    {
        var id = GetNextId();
        // Needs no credential: Identify rejects simulated accounts before it compares hashes.
        var account = new Account(id, [], makePlayer(id), clock) { InstallTime = clock.UtcNow, IsSimulated = true };
        Add(account);
        return account;
    }

    public void Save(Account account)
    {
        // For a user who is online, LastAccess gives the current time, so the file records the
        // moment of saving.
        files.Write($"account-{account.Id}", new Saved(
            Convert.ToBase64String(account.SaltedHash), Convert.ToBase64String(SavedRecord.Write(account.Player)), account.InstallTime, account.LastAccess,
            account.IsSimulated));
    }

    /// <summary>Reverts the record to its last saved state.</summary>
    public void Restore(Account account) => account.Player = SavedRecord.Read(Convert.FromBase64String(files.Read<Saved>($"account-{account.Id}")!.Record));

    public void Load()
    {
        foreach (var name in files.Find("account-"))
        {
            // The id exists only in the file name: "account-1001" gives 1001. A name without a
            // number after the prefix makes Load throw.
            var (id, saved) = (long.Parse(name["account-".Length..]), files.Read<Saved>(name)!);
            accounts[id] = new Account(id, Convert.FromBase64String(saved.Secret), SavedRecord.Read(Convert.FromBase64String(saved.Record)), clock)
            {
                InstallTime = saved.InstallTime, LastAccess = saved.LastAccess, IsSimulated = saved.IsSimulated,
            };
        }
    }

    private static UserCertification CreateCertification(long id) => new() { UserId = id, Hash = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16)) };

    /// <summary>
    /// The id serves as the salt, so equal credentials of two users give different hashes. Changing
    /// this format would invalidate all saved credentials.
    /// </summary>
    private static byte[] ComputeSaltedHash(long id, string hash) => SHA256.HashData(Encoding.UTF8.GetBytes($"{id}:{hash}"));

    /// <summary>
    /// Real and simulated players share one sequence: the first gets 1001, and after 1001 and 1002
    /// comes 1003.
    /// </summary>
    private long GetNextId() => accounts.Count == 0 ? 1001 : accounts.Keys.Max() + 1;

    private void Add(Account account)
    {
        // Throws on a duplicate id before Save could overwrite the other account's file.
        accounts.Add(account.Id, account);
        Save(account);
    }

    private record Saved(string Secret, string Record, DateTime InstallTime, DateTime LastAccess, bool IsSimulated);
}
