/*
 * Covers the steps by which a client gets access. The version check and the query for access go to
 * DispatchService, while the login itself goes to ServerService. Each command returns a result
 * object that carries its own success or error value, so a refusal arrives as a normal result and
 * not as an exception. A caller must therefore look at the future's Exception first, and then at
 * the value in the result.
 */
namespace Tovari;

/// <summary>Queries whether this build may connect.</summary>
[WireType]
public class CheckAppVersionCommand(int clientBuildNumber, UserPlatformType platformType, UserCertification? certification)
    : ServiceFunctionCommand<CheckVersionResult, DispatchService>
{
    private readonly int clientBuildNumber = clientBuildNumber;
    private readonly UserPlatformType platformType = platformType;
    private readonly UserCertification? certification = certification;
    /// <summary>
    /// Not a constructor parameter, so a newly constructed command has true here, whereas
    /// GetServerIpDispatchCommand lets its caller choose.
    /// </summary>
    private readonly bool limitedMode = true;

    /// <summary>
    /// Only the user id is taken from the certification. Without a certification the service gets 0
    /// as the id, as in CheckVersion(build, platform, 0, true).
    /// </summary>
    public override CheckVersionResult Execute(DispatchService service)
        => service.CheckVersion(clientBuildNumber, platformType, certification?.UserId ?? 0, limitedMode);
}

[WireType]
public class CheckVersionResult
{
    public enum ErrorType : byte
    {
        Success,
        NeedUpdateApp,
        IsMaintenance,
        Redirect,
    }

    /// <summary>
    /// Reads as Success until it is set, because that member is 0; code that builds a refusal must
    /// set it.
    /// </summary>
    public ErrorType Error { get; set; }

    public string? InfoString { get; set; }

    public string? StoreURL { get; set; }

    public int DLCListVersion { get; set; }

    /// <summary>Whether units may stroll through the home base.</summary>
    public bool Citizens { get; set; }
}

/// <summary>Queries whether the user may use the server now.</summary>
/// <param name="limitedMode">Whether the client only transfers an account or requests a refund, without a login.</param>
[WireType]
public class GetServerIpDispatchCommand(long userId, bool limitedMode) : ServiceFunctionCommand<GetServerIpDispatchCommand.Result, DispatchService>
{
    private readonly long userId = userId;
    private readonly bool limitedMode = limitedMode;

    public override Result Execute(DispatchService service) => service.StartProxy(userId, limitedMode);

    /// <summary>
    /// Holds no server address, only a flag and an optional text. Unlike the error enums, the flag
    /// starts as a refusal, so success must be set explicitly.
    /// </summary>
    [WireType]
    public class Result
    {
        public bool IsSuccess { get; set; }

        public string? Message { get; set; }
    }
}

[WireType]
public class LoginCommand(UserCertification userCertification, int masterVersion, string masterCrc, LoginDeviceInfo deviceInfo)
    : ServiceFunctionCommand<LoginResult, ServerService>
{
    private readonly UserCertification userCertification = userCertification;
    private readonly int masterVersion = masterVersion;
    private readonly string masterCrc = masterCrc;
    private readonly LoginDeviceInfo deviceInfo = deviceInfo;

    /// <summary>
    /// Read from the certification on each access, so the certification must not be null.
    /// </summary>
    public long UserId => userCertification.UserId;

    public override LoginResult Execute(ServerService service)
    {
        var result = service.Login(userCertification, masterVersion, masterCrc, deviceInfo);
        // The pattern doesn't match null either, so a null result is returned without a
        // registration. The token is registered only after a successful login, and within the same
        // call: if the registration throws, the caller gets the exception and not the result.
        if (result is { Error: LoginResult.ErrorType.Success })
            service.RegisterDeviceToken(deviceInfo.Platform, deviceInfo.Token);
        return result;
    }
}

/// <summary>
/// None is 0, and so also the value of a LoginDeviceInfo whose network type was never set.
/// </summary>
public enum DeviceNetworkType : byte
{
    None,
    Carrier,
    Wifi,
}
