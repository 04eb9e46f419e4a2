/*
 * Connects to the server, has it check this program's version, and starts to load the content.
 * Connect opens a transport and waits for it in a coroutine. CheckVersion then sends the build
 * number, platform and stored credentials, and Act chooses the next step from the answer. Only
 * Enter, reached directly or through the agreement screen, can set IsAdmitted to true; the other
 * outcomes lead to a dialog, a restart or the account callback. Connect may be called again,
 * because it first resets that flag and stops the earlier wait.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>From no connection to the content of a server that lets this program in. The login comes next.</summary>
internal sealed class ServerEntry(GameLogicComponent session)
{
    /// <summary>
    /// The wait started by the latest Connect, kept so that the next call can stop it. Otherwise an
    /// old wait could still start its own version check.
    /// </summary>
    private Coroutine? connecting;

    /// <summary>The content is there or on its way.</summary>
    public bool IsAdmitted { get; private set; }

    public void Connect()
    {
        IsAdmitted = false;
        session.StopCoroutine(connecting);
        var isConnected = false;
        var transport = GameLogicComponent.ServerLink.Connect(GameEnvironment.GetServerInfo(), () =>
        {
            LogService.LogOnClient("TCP接続完了");
            // The callback only sets a flag; the coroutine does the rest. The volatile access
            // makes the change visible even if the callback runs on another thread. The flag is a
            // local variable, so each call of Connect waits for its own connection.
            Volatile.Write(ref isConnected, true);
        });
        session.Open(transport);
        connecting = session.StartCoroutine(SessionWaits.Until(() => Volatile.Read(ref isConnected), () =>
        {
            session.Connect(transport);
            CheckVersion();
        }));
    }

    private void CheckVersion()
    {
        var answer = session.ExecuteDispatchService(new CheckAppVersionCommand(
            ApplicationUtils.GetBuildNumber(), ApplicationUtils.GetPlatformType(), GameLogicComponent.LoadUserCertification()))!;
        session.AddFutureBlockingObservers(answer, () =>
        {
            if (answer.Exception is { } error)
                LogService.LogWarning("Exception at FinishedVersionCheck: " + error);
            // A failed request is passed on as null, which matches no case in Act and so ends in
            // the default branch with the restart dialog.
            Act(answer.Exception == null ? answer.Result : null);
        });
    }

    private void Act(CheckVersionResult? result)
    {
        switch (result?.Error)
        {
            case CheckVersionResult.ErrorType.Success:
                // The order of the checks below matters: a pending account callback takes over
                // completely, and IsAdmitted stays false. Otherwise the player skips the agreement
                // only if he has accepted the terms and also has stored credentials.
                session.AreResidentsAllowed = result.Citizens;
                if (session.TryInheritingAccountCallback is { } otherPurpose)
                    otherPurpose();
                else if (GameLogicComponent.IsAgreeTermsOfService() && GameLogicComponent.LoadUserCertification() != null)
                    Enter(result);
                else
                    AskForAgreement(result);
                break;
            case CheckVersionResult.ErrorType.NeedUpdateApp:
                GameLogicComponent.TryShowMessageBox("アップデート", "新しいバージョンがダウンロードできます！", () =>
                {
                    ApplicationUtils.ConfirmOpenURL(session.SceneObject, result.StoreURL ?? "");
                    session.Cleanup();
                    session.StartNetworkAgain();
                }, visibleCloseButton: false);
                break;
            case CheckVersionResult.ErrorType.IsMaintenance:
                session.ShowRestartDialog("メンテナンスのお知らせ", result.InfoString ?? "", native: false, isMaint: true);
                break;
            // Once: a server that sends players to itself would keep them on the way for ever.
            case CheckVersionResult.ErrorType.Redirect when session.VokSettings.ServerType != ConnectServerType.REVIEW:
                LogService.LogWarning("Redirecting to review server");
                // Must be set before the restart: if the next check is redirected again, the guard
                // of this case fails and the default branch shows the restart dialog.
                session.VokSettings.ServerType = ConnectServerType.REVIEW;
                session.Cleanup();
                session.StartNetworkAgain();
                break;
            default:
                if (result != null)
                    LogService.LogWarning("[ShowCheckVersionErrorDialog] ErrorType:" + result.Error);
                session.ShowRestartDialog(ServerLogin.Failed, ServerLogin.Failed + "タイトル画面に戻ります。", native: false, isMaint: true);
                break;
        }
    }

    /// <summary>New players choose their name first: the content is only for those whom the server knows.</summary>
    private void Enter(CheckVersionResult result)
    {
        // Act calls Enter directly only with credentials, so they are missing here only after the
        // agreement screen. IsAdmitted then stays false.
        if (GameLogicComponent.LoadUserCertification() == null)
        {
            new ServerLogin(session).BeginCertification();
            return;
        }
        var content = GameEnvironment.GetDLCComponent()!;
        if (content.HasOtherThan(result.DLCListVersion))
        {
            // The machine has slept while the server was given new content, and would be refused with the old one.
            GameEnvironment.LoadCurrentScene();
            return;
        }
        content.StartDLC(result.DLCListVersion);
        IsAdmitted = true;
    }

    /// <summary>
    /// A refusal opens a message box without a close button, whose action asks again, so only
    /// agreement leads on. The result is handed through, and Enter needs no second version check.
    /// </summary>
    private void AskForAgreement(CheckVersionResult result) => GameLogicComponent.Screens.AskForAgreement(
        () =>
        {
            GameLogicComponent.AgreeTermsOfService();
            Enter(result);
        },
        () => GameLogicComponent.TryShowMessageBox(
            "利用規約に同意する",
            "トヴァリ戦記をプレイするには\n「利用規約」への同意が必要です。",
            () => AskForAgreement(result),
            visibleCloseButton: false));
}
