/*
 * Logs the player in with the stored credentials and hands the session what it needs to start the
 * game. BeginCertification loads the credentials, and StartLogin either sends them or, if there
 * are none, passes control to UserCreation. OnLoginAnswered sorts the answers: a success fills the
 * session and starts the game, an attack on the town leads to a wait and one more login, and other
 * errors end in a restart dialog. The retry limit is kept in this object, so it applies to one
 * instance.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Logs the player in. If this machine has no valid credentials, first creates a user.</summary>
internal sealed class ServerLogin(GameLogicComponent session)
{
    public const string LoginFailedMessage = "ログインに失敗しました。";
    /// <summary>
    /// Also decides the button: ShowError compares its message with this text, so a message that is
    /// extended in any way gets the title button instead.
    /// </summary>
    private const string ConnectionFailedMessage = "接続に失敗しました。";
    private const string NextStepsMessage = "タイトルの「データ引継ぎ」で取り戻すか、\n新しく始めることができます。";
    private const string OutdatedVersionMessage = "最新バージョンにアップデートしてください。";

    /// <summary>Whether the login was repeated after an attack on the player's town.</summary>
    private bool isTriedLogin;

    public void BeginCertification()
    {
        var certification = GameLogicComponent.LoadUserCertification();
        // The login starts only in the callback. The credentials are read once and handed through,
        // so a login repeated after an attack uses the same ones.
        session.GetIpAddress(certification, () => StartLogin(certification), isRepaymentOrInheriting: false);
    }

    private void StartLogin(UserCertification? certification)
    {
        if (certification == null)
        {
            new UserCreation(session).AskForName();
            return;
        }
        LogService.LogOnClient($"Master:{Masters.VERSION} CRC:{Masters.CRC}");
        // The version and CRC of the master data go along with the credentials; GetErrorMessage
        // has a separate text for a mismatch of each.
        var answer = session.ExecuteServerService(new LoginCommand(certification, Masters.VERSION, Masters.CRC, DescribeDevice()))!;
        session.AddFutureBlockingObservers(answer, () =>
        {
            if (answer.Exception is { } error)
            {
                LogService.LogWarning("Exception at FinishedLogin: " + error);
                ShowError(ConnectionFailedMessage);
                return;
            }
            OnLoginAnswered(answer.Result, certification);
        });
    }

    private void OnLoginAnswered(LoginResult result, UserCertification certification)
    {
        // Must come before the notification connection is opened: the same answer is handled again
        // once the loader is ready, and would otherwise open a second connection.
        if (result.Error == LoginResult.ErrorType.Attacked && !Loader.IsReady)
        {
            // The window with the remaining time of the attack has its own background, which must not appear while the loading screen fades in.
            session.StartCoroutine(SessionRoutines.WaitUntil(static () => Loader.IsReady, () => OnLoginAnswered(result, certification)));
            return;
        }
        // Also after a rejected login: if the player's town is under attack, a notification reports the end of the attack.
        session.SetNotificationConnection(GameLogicComponent.ServerConnector.OpenNotificationConnection(GameEnvironment.GetServerInfo(), certification));
        // Set for a rejection or an attack too, so it says that the server has answered, not that
        // the player is logged in.
        session.IsFinishedLogin = true;
        if (result.Error == LoginResult.ErrorType.Attacked)
        {
            // Without an end time the current time is used, which means that no waiting time is
            // left.
            WaitForEndOfAttack(result.AttackedEndTime ?? TimeService.UtcNow, certification);
            return;
        }
        // Only these two errors discard the stored credentials. After others, such as a ban or a
        // mismatched master version, they are kept for a later attempt. The error is still shown
        // below.
        if (result.Error is LoginResult.ErrorType.LoginFailed or LoginResult.ErrorType.NotFoundUser)
            GameLogicComponent.RejectUserCertification();
        if (result.Error != LoginResult.ErrorType.Success)
        {
            ShowError(GetErrorMessage(result));
            return;
        }
        // Only a success gets here. The executor and the settings from the answer are stored
        // before StartNormalGame, so that the game starts with them.
        session.SetPlayerServiceExecutor(result.Executor!);
        session.ShieldEndDate = result.ShieldEndDate;
        session.IsMonitoringClientLog = result.IsMonitoringClientLog;
        SessionState.Current.InstallTime = result.InstallTime ?? default;
        SessionState.Current.InstallDate = result.InstallDate ?? default;
        session.BirthDate = result.BirthDate;
        session.IsIgnoreUserPushNotification = result.IsIgnoreUserPushNotification;
        // Without a configuration in the answer, BattleConfig is left as it is.
        if (result.BattleConfig is { } config)
            BattleConfig.Instance.Initialize(config);
        session.StartNormalGame();
        AttributionUtils.OnLogin(certification.UserId);
    }

    /// <summary>Shows how long the player's town is still under attack, and then tries to log in again, but only once.</summary>
    private void WaitForEndOfAttack(DateTime end, UserCertification certification)
    {
        session.IsStartInterrupted = true;
        GameLogicComponent.Screens.WaitForEndOfAttack(end, () =>
        {
            // Example: the first answer is Attacked, so the flag is set after the wait and the
            // login is repeated. If the second answer is Attacked too, the player waits once more,
            // but then gets the connection error instead of a third login.
            if (isTriedLogin)
            {
                ShowError(ConnectionFailedMessage);
                return;
            }
            isTriedLogin = true;
            StartLogin(certification);
        });
    }

    /// <summary>
    /// Success and Attacked are handled before this call. An error without its own text gets
    /// ConnectionFailedMessage, and with it the button that ShowError uses for connection errors.
    /// </summary>
    private static string GetErrorMessage(LoginResult result) => result.Error switch
    {
        LoginResult.ErrorType.NotFoundUser => "ユーザーが存在しません。\n" + NextStepsMessage,
        LoginResult.ErrorType.LoginFailed => "アカウントが存在しません。\n" + NextStepsMessage,
        LoginResult.ErrorType.MismatchedMaster => $"{OutdatedVersionMessage}\nMASTER: {result.MasterVersion}",
        LoginResult.ErrorType.MismatchedMasterCRC => OutdatedVersionMessage + "\n(MASTER CRC不一致)",
        LoginResult.ErrorType.VersionNotChecked => OutdatedVersionMessage,
        LoginResult.ErrorType.Ban => "このアカウントは停止されています。",
        LoginResult.ErrorType.UserMaintenance => "現在、お客様のデータをメンテナンス中です。\nご不明の場合はサポートにお問い合わせください。",
        _ => ConnectionFailedMessage,
    };

    /// <summary>
    /// Collected anew for each login command, so a repeated login reports the current storage and
    /// network. A reachability other than local network or carrier is sent as None.
    /// </summary>
    private LoginDeviceInfo DescribeDevice() => new()
    {
        Platform = ApplicationUtils.GetPlatformType(),
        Token = session.DeviceToken,
        OS = Device.OperatingSystem,
        DeviceName = ApplicationUtils.GetDeviceName(),
        Storage = ApplicationUtils.GetAvailableStorage,
        ScreenWidth = Screen.Width,
        ScreenHeight = Screen.Height,
        CPU = Device.Processor,
        Core = Device.ProcessorCount,
        Frequency = Device.ProcessorMegahertz,
        MainMemory = Device.MemoryMegabytes,
        GPU = Device.Graphics.Device,
        GraphicsAPI = Device.Graphics.Api,
        VideoMemory = Device.Graphics.MemoryMegabytes,
        ShaderLevel = Device.Graphics.ShaderLevel,
        NetworkType = Device.Reachability switch
        {
            Reachability.LocalNetwork => DeviceNetworkType.Wifi,
            Reachability.Carrier => DeviceNetworkType.Carrier,
            _ => DeviceNetworkType.None,
        },
    };

    // After a connection error, the button has its default text, which offers to connect again.
    private void ShowError(string message)
        => session.ShowRestartDialog(LoginFailedMessage, message, native: false, isMaint: false, message == ConnectionFailedMessage ? null : GameLogicComponent.ToTitleButtonText);
}
