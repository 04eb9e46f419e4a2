/*
 * Registers a mail address and password for the logged-in user, changes the password and reports
 * the address. AccountHandler makes the checks and then changes the MailBook, which holds the
 * registrations of all users in one list. Each change must be followed by Server.Save. MailAccount
 * keeps a salted hash instead of the password, so a password can be checked but not shown again.
 */
using System.Security.Cryptography;

namespace Tovari.Server;

/// <summary>Manages the mail addresses and passwords with which users can move their accounts to another device.</summary>
public class AccountHandler : ServiceHandler, AccountService
{
    private MailBook Book => Server.GetState<MailBook>();

    private MailAccount? OwnMailAccount => Book.Accounts.Find(known => known.UserId == Account.Id);

    public TryRegisterAccountCommand.Result TryRegisterAccount(string mailAddress, string password)
    {
        if (TryRegisterAccountCommand.CheckFormat(mailAddress, password) is not TryRegisterAccountCommand.Result.SUCCESS and var fault)
            return fault;
        if (OwnMailAccount != null)
            return TryRegisterAccountCommand.Result.IS_ALREADY_REGISTERED;
        if (Book.Find(mailAddress) != null)
            return TryRegisterAccountCommand.Result.IS_ALREADY_USED_MAIL_ADDRESS;
        var account = new MailAccount { UserId = Account.Id, MailAddress = mailAddress };
        account.SetPassword(password);
        Book.Accounts.Add(account);
        Server.Save<MailBook>();
        return TryRegisterAccountCommand.Result.SUCCESS;
    }

    public ChangeAccountPasswordCommand.Result ChangePassword(string password, string newPassword)
    {
        if (ChangeAccountPasswordCommand.CheckFormat(password, newPassword) is not ChangeAccountPasswordCommand.Result.SUCCESS and var fault)
            return fault;
        if (!newPassword.All(char.IsAsciiLetterOrDigit))
            return ChangeAccountPasswordCommand.Result.ALPHANUMERIC_ONLY;
        // A user without a registration gets the same answer as one who gives a wrong password.
        if (OwnMailAccount is not { } own || !own.IsPasswordCorrect(password))
            return ChangeAccountPasswordCommand.Result.FAILED_PASSWORD;
        own.SetPassword(newPassword);
        Server.Save<MailBook>();
        return ChangeAccountPasswordCommand.Result.SUCCESS;
    }

    public GetAccountCommand.Result GetAccount() => new() { IsExist = OwnMailAccount != null, MailAddress = OwnMailAccount?.MailAddress ?? "" };
}

public sealed class MailBook
{
    public List<MailAccount> Accounts { get; set; } = [];

    public MailAccount? Find(string mailAddress) => Accounts.Find(known => known.MailAddress.Equals(mailAddress, StringComparison.OrdinalIgnoreCase));
}

public sealed class MailAccount
{
    /// <summary>
    /// The count isn't stored with the hashes, so after a change here no stored password would
    /// match.
    /// </summary>
    private const int Iterations = 100_000;

    public long UserId { get; set; }

    public string MailAddress { get; set; } = "";

    public byte[] Salt { get; set; } = [];

    public byte[] SaltedHash { get; set; } = [];

    /// <summary>
    /// Before SetPassword, SaltedHash is empty. Its length then differs from the 32 bytes of Hash,
    /// so no password is correct.
    /// </summary>
    public bool IsPasswordCorrect(string password) => CryptographicOperations.FixedTimeEquals(SaltedHash, Hash(password));

    public void SetPassword(string password)
    {
        // The salt must be set first, because Hash reads it.
        Salt = RandomNumberGenerator.GetBytes(16);
        SaltedHash = Hash(password);
    }

    private byte[] Hash(string password) => Rfc2898DeriveBytes.Pbkdf2(password, Salt, Iterations, HashAlgorithmName.SHA256, SHA256.HashSizeInBytes);
}
