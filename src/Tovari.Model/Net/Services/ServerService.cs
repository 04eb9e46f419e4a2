/*
 * Takes the calls that need no player's service: it doesn't extend Service, so it has no
 * Initialize, and clients reach it under the fixed id ServiceIds.SERVER.
 */
namespace Tovari;

/// <summary>Handles logins, new accounts and logs, and returns the server's time.</summary>
public interface ServerService
{
    void SendClientLog(ClientLog[] logs);

    void SendMoveSceneKPI(MoveSceneKPI[] logs);

    void SendSimpleKPI(string kpiLabel, string logLabel);

    MoveSceneKPISetting GetClientKPISetting();

    DateTime GetServerDateTime();

    LoginResult Login(UserCertification userCertification, int masterVersion, string masterCrc, LoginDeviceInfo deviceInfo);

    void RegisterDeviceToken(UserPlatformType platformType, string? deviceToken);

    /// <summary>
    /// The returned credential has the type that Login takes.
    /// </summary>
    UserCertification CreateUser(string name);

    TryInheritingAccountCommand.Result TryInheritingAccount(string mailAddress, string password);

    TryRepaymentCommand.Result TryRepayment(UserCertification userCertification);
}
