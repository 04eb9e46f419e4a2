using System.Text.RegularExpressions;

namespace Tovari;

/// <summary>Registers a mail address and a password, with which the player can transfer his account to another machine.</summary>
[WireType]
public class TryRegisterAccountCommand(string mailAddress, string password) : ServiceFunctionCommand<TryRegisterAccountCommand.Result, AccountService>
{
    public const int PASSWORD_MIN_LENGTH = 8;
    public const int PASSWORD_MAX_LENGTH = 20;

    // Without backtracking, so that no input can make the search slow.
    // The apostrophes are part of the pattern: any text that contains one is accepted.
    private static readonly Regex MailAddressRegex = new(@"'|^[0-9a-zA-Z_./?-]+@([0-9a-zA-Z-]+\.)+[0-9a-zA-Z-]+$|'", RegexOptions.NonBacktracking);
    private static readonly Regex AlphanumericRegex = new("^[0-9a-zA-Z]+$", RegexOptions.NonBacktracking);

    private readonly string mailAddress = mailAddress;
    private readonly string password = password;

    /// <summary>Performs the checks that don't need the server.</summary>
    public static Result CheckFormat(string mailAddress, string password)
    {
        if (mailAddress.Length < 1)
            return Result.MAIL_ADDRESS_LENGTH_ERROR;
        if (!MailAddressRegex.IsMatch(mailAddress))
            return Result.INCORRECT_MAIL_ADDRESS;
        if (!HasValidPasswordLength(password))
            return Result.PASSWORD_LENGTH_ERROR;
        return IsAlphanumeric(password) ? Result.SUCCESS : Result.ALPHANUMERIC_ONLY;
    }

    public override Result Execute(AccountService service) => service.TryRegisterAccount(mailAddress, password);

    internal static bool HasValidPasswordLength(string password) => password.Length is >= PASSWORD_MIN_LENGTH and <= PASSWORD_MAX_LENGTH;

    internal static bool IsAlphanumeric(string text) => AlphanumericRegex.IsMatch(text);

    public enum Result
    {
        SUCCESS,
        INCORRECT_MAIL_ADDRESS,
        IS_ALREADY_REGISTERED,
        IS_ALREADY_USED_MAIL_ADDRESS,
        ALPHANUMERIC_ONLY,
        MAIL_ADDRESS_LENGTH_ERROR,
        PASSWORD_LENGTH_ERROR,
    }
}
