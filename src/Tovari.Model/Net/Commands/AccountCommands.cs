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
