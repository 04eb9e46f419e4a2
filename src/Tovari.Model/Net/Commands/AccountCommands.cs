namespace Tovari;

/// <summary>Makes a new user, whose credential this machine keeps.</summary>
[WireType]
public class CreateUserCommand(string name) : ServiceFunctionCommand<UserCertification, ServerService>
{
    private readonly string name = name;

    public override UserCertification Execute(ServerService service) => service.CreateUser(name);
}

/// <summary>Asks to give bought gems back after the end of the service.</summary>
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

        /// <summary>Tells the makers which request a letter is about.</summary>
        public string? RepaymentCode { get; set; }
    }
}

[WireType]
public class ChangeAccountPasswordCommand(string password, string newPassword) : ServiceFunctionCommand<ChangeAccountPasswordCommand.Result, AccountService>
{
    private readonly string password = password;
    private readonly string newPassword = newPassword;

    /// <summary>What can be told without the server, which looks at the new password's letters itself.</summary>
    public static Result CheckFormat(string password, string newPassword)
    {
        if (!TryRegisterAccountCommand.HasPasswordLength(password) || !TryRegisterAccountCommand.HasPasswordLength(newPassword))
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

/// <summary>Asks whether the account is secured, and with which address.</summary>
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

/// <summary>Takes over an account that was secured on another machine.</summary>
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

        /// <summary>Takes the place of this machine's own.</summary>
        public UserCertification? UserCertification { get; set; }
    }
}

/// <summary>Tells where notices reach the player while the game is closed.</summary>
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
