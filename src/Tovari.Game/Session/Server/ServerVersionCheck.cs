/*
 * Opens the connection, asks the server whether this version may play, and begins to load the
 * content. Connect starts a coroutine that waits for the transport and then runs CheckVersion,
 * whose answer goes to HandleResult. From there a success leads to LoadContent, at once or after
 * the terms are accepted, unless an account callback takes over. IsAccepted becomes true only at
 * the end of LoadContent; an update, maintenance, a redirect or an error leaves it false and leads
 * to a dialog or a new connection.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Connects to the server, checks the version and starts to load the server's content.</summary>
internal sealed class ServerVersionCheck(GameLogicComponent session)
{
    /// <summary>
    /// Kept so that a new Connect can stop a wait that is still running, and an abandoned attempt
    /// doesn't go on to its version check.
    /// </summary>
    private Coroutine? connectCoroutine;

    /// <summary>Whether the version check has succeeded and the content is loaded or being loaded.</summary>
    public bool IsAccepted { get; private set; }

    public void Connect()
    {
        // Reset first, because an earlier attempt may have succeeded and its result says nothing
        // about the new connection.
        IsAccepted = false;
        session.StopCoroutine(connectCoroutine);
        var isConnected = false;
        var transport = GameLogicComponent.ServerConnector.Connect(GameEnvironment.GetServerInfo(), () =>
        {
            LogService.LogOnClient("TCP接続完了");
            // Each call has its own flag, so a late callback of an earlier attempt can't complete
            // this wait. Volatile is needed in case the callback runs on a different thread from
            // the coroutine.
            Volatile.Write(ref isConnected, true);
        });
        session.OnConnecting(transport);
        connectCoroutine = session.StartCoroutine(SessionRoutines.WaitUntil(() => Volatile.Read(ref isConnected), () =>
        {
            // The session must take over the transport before CheckVersion, which sends its
            // command through the session.
            session.OnConnected(transport);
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
            // Result is read only without an exception. Null stands for a failed request, which
            // was logged above, so the default branch shows the dialog without a second log entry.
            HandleResult(answer.Exception == null ? answer.Result : null);
        });
    }

    private void HandleResult(CheckVersionResult? result)
    {
        switch (result?.Error)
        {
            case CheckVersionResult.ErrorType.Success:
                // Stored before the branches, so it also holds when the account callback takes
                // over. Players without credentials are sent to the terms screen even if they have
                // agreed before.
                session.AreStrollingUnitsAllowed = result.Citizens;
                if (session.TryInheritingAccountCallback is { } accountCallback)
                    accountCallback();
                else if (GameLogicComponent.IsAgreeTermsOfService() && GameLogicComponent.LoadUserCertification() != null)
                    LoadContent(result);
                else
                    AskForTermsAgreement(result);
                break;
            case CheckVersionResult.ErrorType.NeedUpdateApp:
                GameLogicComponent.TryShowMessageBox("アップデート", "新しいバージョンがダウンロードできます！", () =>
                {
                    // The restart follows in the same action, so after the store page the version
                    // is checked again instead of the game going on.
                    ApplicationUtils.ConfirmOpenURL(session.SceneObject, result.StoreURL ?? "");
                    session.Cleanup();
                    session.RestartNetwork();
                }, visibleCloseButton: false);
                break;
            case CheckVersionResult.ErrorType.IsMaintenance:
                session.ShowRestartDialog("メンテナンスのお知らせ", result.InfoString ?? "", native: false, isMaint: true);
                break;
            // Only once, because a server that redirects to itself would cause an endless loop.
            case CheckVersionResult.ErrorType.Redirect when session.VokSettings.ServerType != ConnectServerType.REVIEW:
                LogService.LogWarning("Redirecting to review server");
                // The changed type has to be in place before RestartNetwork. A second redirect
                // then no longer matches this case and is treated as an error by the default
                // branch.
                session.VokSettings.ServerType = ConnectServerType.REVIEW;
                session.Cleanup();
                session.RestartNetwork();
                break;
            default:
                if (result != null)
                    LogService.LogWarning("[ShowCheckVersionErrorDialog] ErrorType:" + result.Error);
                session.ShowRestartDialog(ServerLogin.LoginFailedMessage, ServerLogin.LoginFailedMessage + "タイトル画面に戻ります。", native: false, isMaint: true);
                break;
        }
    }

    /// <summary>
    /// Starts to load the content. A new player first enters his name; the content is then loaded after he has been connected again.
    /// </summary>
    private void LoadContent(CheckVersionResult result)
    {
        // Reached without credentials only through the terms screen, because HandleResult checks
        // for them before its direct call. BeginCertification then leads to the choice of a name.
        if (GameLogicComponent.LoadUserCertification() == null)
        {
            new ServerLogin(session).BeginCertification();
            return;
        }
        var content = GameEnvironment.GetDLCComponent()!;
        if (content.HasOtherVersionThan(result.DLCListVersion))
        {
            // The server's content has changed since this client loaded it. A login with the old content could be rejected.
            GameEnvironment.LoadCurrentScene();
            // IsAccepted stays false here, since the reloaded scene has to start over with the new
            // content.
            return;
        }
        content.StartDLC(result.DLCListVersion);
        // Set as soon as loading has started, so true doesn't mean that the content is complete.
        IsAccepted = true;
    }

    /// <summary>
    /// Declining shows a message box that can't be closed and whose action calls this method again,
    /// so the player gets past it only by agreeing. The same result is used for each round.
    /// </summary>
    private void AskForTermsAgreement(CheckVersionResult result) => GameLogicComponent.Screens.AskForTermsAgreement(
        () =>
        {
            GameLogicComponent.AgreeTermsOfService();
            LoadContent(result);
        },
        () => GameLogicComponent.TryShowMessageBox(
            "利用規約に同意する",
            "トヴァリ戦記をプレイするには\n「利用規約」への同意が必要です。",
            () => AskForTermsAgreement(result),
            visibleCloseButton: false));
}
