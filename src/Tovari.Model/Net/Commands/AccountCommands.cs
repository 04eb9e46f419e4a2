namespace Tovari;

/// <summary>Creates a user. The client stores the returned credential.</summary>
[WireType]
public class CreateUserCommand(string name) : ServiceFunctionCommand<UserCertification, ServerService>
{
    private readonly string name = name;

    public override UserCertification Execute(ServerService service) => service.CreateUser(name);
}

/// <summary>Requests a refund after the game's service has ended.</summary>
[WireType]
public class TryRepaymentCommand(UserCertification userCertification) : ServiceFunctionCommand<TryRepaymentCommand.Result, ServerService>
{
    private readonly UserCertification userCertification = userCertification;

    public long UserId => userCertification.UserId;

    public override Result Execute(ServerService service) => service.TryRepayment(userCertification);

    [WireType]
    public class Result
    {
        public bool IsSuccess { get; set; }

        public string? Message { get; set; }

        /// <summary>Identifies the request in the player's e-mail to the support.</summary>
        public string? RepaymentCode { get; set; }
    }
}

[WireType]
public class ChangeAccountPasswordCommand(string password, string newPassword) : ServiceFunctionCommand<ChangeAccountPasswordCommand.Result, AccountService>
{
    private readonly string password = password;
    private readonly string newPassword = newPassword;

    /// <summary>Performs the checks that don't need the server. The characters of the new password are only checked by the server.</summary>
    public static Result CheckFormat(string password, string newPassword)
    {
        if (!TryRegisterAccountCommand.HasValidPasswordLength(password) || !TryRegisterAccountCommand.HasValidPasswordLength(newPassword))
            return Result.PASSWORD_LENGTH_ERROR;
        return TryRegisterAccountCommand.IsAlphanumeric(password) ? Result.SUCCESS : Result.ALPHANUMERIC_ONLY;
    }

    public override Result Execute(AccountService service) => service.ChangePassword(password, newPassword);

    public enum Result
    {
        SUCCESS,
        FAILED_PASSWORD,
        PASSWORD_LENGTH_ERROR,
        ALPHANUMERIC_ONLY,
    }
}

/// <summary>Queries whether the account is registered, and with which mail address.</summary>
[WireType]
public class GetAccountCommand : ServiceFunctionCommand<GetAccountCommand.Result, AccountService>
{
    public override Result Execute(AccountService service) => service.GetAccount();

    [WireType]
    public class Result
    {
        public bool IsExist { get; set; }

        public string? MailAddress { get; set; }
    }
}

/// <summary>Transfers a registered account to this machine.</summary>
[WireType]
public class TryInheritingAccountCommand(string mailAddress, string password) : ServiceFunctionCommand<TryInheritingAccountCommand.Result, ServerService>
{
    private readonly string mailAddress = mailAddress;
    private readonly string password = password;

    public override Result Execute(ServerService service) => service.TryInheritingAccount(mailAddress, password);

    [WireType]
    public class Result
    {
        public bool IsSuccess { get; set; }

        /// <summary>The account's new credential, which the client stores; null if the transfer has failed.</summary>
        public UserCertification? UserCertification { get; set; }
    }
}

/// <summary>Registers this device for push notifications.</summary>
[WireType]
public class RegisterDeviceTokenCommand(UserPlatformType platformType, string deviceToken) : ServiceFunctionCommand<int, ServerService>
{
    private readonly UserPlatformType platformType = platformType;
    private readonly string deviceToken = deviceToken;

    public override int Execute(ServerService service)
    {
        service.RegisterDeviceToken(platformType, deviceToken);
        return 0;
    }
}
