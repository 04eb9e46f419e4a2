/*
 * Carries the outcome of LoginCommand, with Error as the value that decides whether the login
 * succeeded.
 */
namespace Tovari;

[WireType]
public class LoginResult : HasServiceExecutor
{
    public enum ErrorType : byte
    {
        Success,
        NotFoundUser,
        LoginFailed,
        AlreadyExists,
        Attacked,
        MismatchedMaster,
        MismatchedMasterCRC,
        VersionNotChecked,
        Ban,
        UserMaintenance,
    }

    public PlayerServiceExecutor? Executor { get; set; }

    /// <summary>
    /// Success is 0, so a new result counts as successful until another value is set, and
    /// LoginCommand then registers the device token.
    /// </summary>
    public ErrorType Error { get; set; }

    public DateTime? AttackedEndTime { get; set; }

    public int MasterVersion { get; set; }

    public DateTime? ShieldEndDate { get; set; }

    public int HoursFromUtc { get; set; }

    public bool IsMonitoringClientLog { get; set; }

    public DateTime? InstallTime { get; set; }

    public DateTime? InstallDate { get; set; }

    public DateTime? BirthDate { get; set; }

    public BattleConfigData? BattleConfig { get; set; }

    public bool IsIgnoreUserPushNotification { get; set; }

    /// <summary>
    /// Visible only through the interface. It gives the same object as Executor, and null as long
    /// as that is null.
    /// </summary>
    ServiceExecutor? HasServiceExecutor.ServiceExecutor => Executor;
}
