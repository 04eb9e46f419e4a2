/*
 * Drives a real session object through connecting, version check, login and base loading against a
 * fake server that answers from a table keyed by command type. The constructor fills the table for
 * a successful login, and each test replaces entries, before or during the session, to force its
 * own case. Most tests call Register for accepted terms and stored credentials, then StartGame,
 * and wait for a state of the session or a view. Settings, account files and the battle settings
 * outlive a test, so they are cleaned up after each one.
 */
namespace Tovari;

/// <summary>
/// Tests how online sessions start, reconnect and end, including the version check, the login and the loading of the player's base.
/// </summary>
[Collection("Shared state")]
public sealed class ServerStartTests : UITest, IDisposable
{
    private readonly VokSettings settings;
    private readonly FakeServerConnector connector = new();
    /// <summary>
    /// The login answer returns this same instance each time, so a test can change its Error
    /// between two login attempts.
    /// </summary>
    private readonly LoginResult loginResult = new();
    /// <summary>
    /// Null until Instantiate runs. Answers that need the session read this field only when their
    /// command arrives.
    /// </summary>
    private GameLogicComponent session = null!;

    public ServerStartTests()
    {
        // Credentials or accepted terms left by an interrupted run would skip windows that a test
        // expects.
        DeleteAccountFiles();
        settings = GameEnvironment.GetVokSettings();
        settings.UseNetWork = settings.IsSkipTutorial = true;
        GameLogicComponent.ServerConnector = connector;
        connector.Responses[typeof(CheckAppVersionCommand)] = new CheckVersionResult { Citizens = true };
        connector.Responses[typeof(GetServerIpDispatchCommand)] = new GetServerIpDispatchCommand.Result { IsSuccess = true };
        // A delegate, because no server exists yet when the constructor runs, and after a
        // reconnect the executor must belong to the latest server.
        connector.Responses[typeof(LoginCommand)] = () =>
        {
            loginResult.Executor = new PlayerServiceExecutor(ServiceIds.DYNAMIC_BASE) { TransportCommandExecutor = connector.CurrentServer };
            return loginResult;
        };
        // Also a delegate: the session is still null here.
        connector.Responses[typeof(GetPlayerCommand)] = () => session.CreateSamplePlayer();
        connector.Responses[typeof(GetOpenedSideStageCommand)] = new List<int>();
        connector.Responses[typeof(GetGotHasCardListCommand)] = new List<int>();
        connector.Responses[typeof(GetNotPlayStageListCommand)] = new List<int>();
        connector.Responses[typeof(GetStoryDatabaseCommand)] = new StoryDatabase();
        connector.Responses[typeof(CheckShieldCommand)] = new ShieldStatus();
        connector.Responses[typeof(GetServerDateTimeCommand)] = DateTime.Now;
        connector.Responses[typeof(OpenBattleHistoryCommand)] = new BattleHistories();
    }

    /// <summary>
    /// Replaces the inherited cleanup when the test runner disposes the object through the
    /// interface. The plain Dispose() call at the end is no recursion: an explicit implementation
    /// can't be called by its simple name, so the call reaches the inherited method.
    /// </summary>
    void IDisposable.Dispose()
    {
        settings.UseNetWork = false;
        GameEnvironment.ResetServerType();
        DeleteAccountFiles();
        // Other tests on this thread use the same battle settings.
        BattleConfig.Instance.Initialize(new BattleConfig().Config);
        Dispose();
    }

    [Fact]
    public void Registered_player_logs_in_and_reaches_the_home_base()
    {
        Register();
        var birth = new DateTime(2001, 2, 3);
        (loginResult.IsMonitoringClientLog, loginResult.IsIgnoreUserPushNotification, loginResult.BirthDate) = (true, true, birth);
        // The unusual value -9 shows that the settings from the login answer reached the global
        // BattleConfig.
        loginResult.BattleConfig = new() { TrophyDownLimitToOneTime = new() { [0] = -9, [1] = 0, [2] = 0, [3] = 0 } };
        connector.Responses[typeof(CheckAppVersionCommand)] = new CheckVersionResult { Citizens = false };
        StartGame();
        WaitForTown();
        Assert.Equal((true, true, birth), (session.IsMonitoringClientLog, session.IsIgnoreUserPushNotification, session.BirthDate));
        Assert.Equal((-9, false), (BattleConfig.Instance.Config.TrophyDownLimitToOneTime[0], session.IsNeedBuildModeUnits()));
        // Only the first three commands have a fixed order here. What the client requests after
        // the login may change without breaking this test.
        Assert.Equal(
            [typeof(CheckAppVersionCommand), typeof(GetServerIpDispatchCommand), typeof(LoginCommand)],
            connector.CurrentServer.ReceivedCommands.Take(3).Select(static command => command.GetType()));
        Assert.Equal(7, connector.CurrentServer.ReceivedCommands.OfType<LoginCommand>().Single().UserId);
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is SummaryUIView or GUIPopupView);
    }

    [Fact]
    public void New_player_must_accept_the_terms_and_choose_an_available_name()
    {
        // The server refuses the first valid name. Register isn't called in this test, so the
        // session starts with the terms and the choice of a name.
        connector.Responses[typeof(CreateUserCommand)] = new VokServiceException("その名前は使われています。");
        connector.Responses[typeof(GetPlayerCommand)] = () =>
        {
            var player = new Player(7, "トヴァリ二世", fillField: true);
            player.InitializeCards(player.Id, [Player.INITIAL_CARD_ID]);
            return player;
        };
        StartGame();
        // Disagreeing only shows a message. After its confirmation the terms must open again, or
        // the next press would find no window.
        Press<TermsOfServiceConfirmUIView>("DisagreeButton");
        Press<MessageBoxUIView>("OkButton");
        Press<TermsOfServiceConfirmUIView>("AgreeButton");
        // An empty name must be rejected by the client itself, so no CreateUserCommand may reach
        // the server.
        EnterName("");
        Press<MessageBoxUIView>("OkButton");
        Assert.Empty(connector.CurrentServer.ReceivedCommands.OfType<CreateUserCommand>());
        EnterName("トヴァリ");
        Press<MessageBoxUIView>("OkButton");
        // Must be replaced before the next name is entered, because the same command now has to
        // succeed.
        connector.Responses[typeof(CreateUserCommand)] = new UserCertification { UserId = 7, Hash = "secret" };
        EnterName("トヴァリ二世");
        WaitForTown();
        // Two connections are expected in total, and the stored credentials must hold the ID 7
        // from the server's answer.
        Assert.Equal((2, 7), (connector.Servers.Count, GameLogicComponent.LoadUserCertification()!.UserId));
        Assert.Equal((TutorialStep.END, true), (Player.Instance!.TutorialData.CurrentStep, Player.Instance.TutorialData.HasGotRewords));
    }

    [Fact]
    public void Losing_the_connection_while_content_loads_causes_no_exception()
    {
        Register();
        var errors = LoggedExceptions.Record();
        StartGame();
        // Cuts the connection in a narrow window: the exchange of commands has begun, but the
        // content isn't ready.
        WaitUntil(() => connector.Servers.Exists(static it => it.ReceivedCommands.Count > 0));
        Step(0.05f);
        // Guards the test itself. If the content were ready by now, the test would pass without
        // covering its case.
        Assert.False(session.IsContentReady);
        connector.CurrentServer.Close();
        // The content must finish loading even though the connection is gone. The step after this
        // gives late callbacks time to log an exception before the list is checked.
        WaitUntil(() => session.IsVisibledRestartDialog && session.IsContentReady);
        Step(0.2f);
        ErrorList.AssertEmpty(errors);
    }

    /// <summary>
    /// Maintenance shows the server's own text, the other errors a general one. Here each version
    /// check is answered with the same error, so a repeated redirect must end in a failed login.
    /// The bare number 99 must end the same way.
    /// </summary>
    [Theory]
    [InlineData(CheckVersionResult.ErrorType.IsMaintenance, "正午まで閉じています")]
    [InlineData(CheckVersionResult.ErrorType.Redirect, "ログインに失敗しました。タイトル画面に戻ります。")]
    [InlineData((CheckVersionResult.ErrorType)99, "ログインに失敗しました。タイトル画面に戻ります。")]
    public void Refused_version_check_shows_the_reason_and_prevents_the_login(CheckVersionResult.ErrorType error, string reason)
    {
        Register();
        connector.Responses[typeof(CheckAppVersionCommand)] = new CheckVersionResult { Error = error, InfoString = "正午まで閉じています" };
        StartGame();
        WaitUntil(() => session.IsVisibledRestartDialog);
        // Gives a login that is sent by mistake time to arrive before the check that there is
        // none.
        Step(1);
        Assert.Equal(reason, GetText("MaintText"));
        Assert.Empty(connector.CurrentServer.ReceivedCommands.OfType<LoginCommand>());
    }

    [Theory]
    [InlineData(LoginResult.ErrorType.Ban, true)]
    [InlineData(LoginResult.ErrorType.MismatchedMaster, true)]
    [InlineData(LoginResult.ErrorType.NotFoundUser, false)]
    public void A_refused_login_ends_the_session(LoginResult.ErrorType error, bool isCertificationValid)
    {
        Register();
        loginResult.Error = error;
        StartGame();
        WaitUntil(() => session.IsVisibledRestartDialog);
        // A refusal must stop the sequence before the player's data is requested.
        Assert.Empty(connector.CurrentServer.ReceivedCommands.OfType<GetPlayerCommand>());
        // If the server has no such player, the client ignores his credentials, but keeps them for support requests.
        Assert.Equal((isCertificationValid, true), (GameLogicComponent.LoadUserCertification() != null, GameLogicComponent.LoadStoredCertification() != null));
    }

    [Fact]
    public void Credentials_are_stored_separately_for_each_server()
    {
        // An old version stored the credentials for the release server under this file name.
        FileUtils.SaveLatestFile(GameLogicComponent.oldUserCertificationFilenames, SerializeUtils.GetByteArray(new UserCertification { UserId = 5 }));
        // Expects 5 for RELEASE and null for TEST, so the old file counts only for the release
        // server. The lambda runs while the assertion enumerates, which sets each type just before
        // its credentials are loaded.
        Assert.Equal([5, null], new[] { ConnectServerType.RELEASE, ConnectServerType.TEST }.Select(type =>
        {
            settings.ServerType = type;
            return GameLogicComponent.LoadUserCertification()?.UserId;
        }));
        // Saves ID 8 for the first address, then 9 for the second. With a shared file the second
        // save would overwrite the first, and the last check would get 9 instead of 8.
        foreach (var (id, address) in new[] { (8, "one.example"), (9, "two.example") })
        {
            GameEnvironment.UseServer(address);
            GameLogicComponent.SaveUserCertificationFile(new UserCertification { UserId = id });
        }
        GameEnvironment.UseServer("one.example");
        Assert.Equal(8, GameLogicComponent.LoadUserCertification()!.UserId);
    }

    [Fact]
    public void Client_reconnects_after_the_player_confirms_the_update_message()
    {
        Register();
        connector.Responses[typeof(CheckAppVersionCommand)] = new CheckVersionResult { Error = CheckVersionResult.ErrorType.NeedUpdateApp };
        StartGame();
        Press<MessageBoxUIView>("OkButton");
        connector.Responses[typeof(CheckAppVersionCommand)] = new CheckVersionResult();
        WaitUntil(() => connector.Servers.Count == 2);
        // The old connection must be closed, not merely replaced by the second one.
        Assert.True(connector.Servers[0].IsDisconnection);
    }

    [Fact]
    public void Server_can_redirect_the_client_to_another_server()
    {
        Register();
        // Evaluated for each request: with one server so far the answer is a redirect, with two it
        // is a success. A fixed redirect would also come from the second server.
        connector.Responses[typeof(CheckAppVersionCommand)] = () =>
            new CheckVersionResult { Error = connector.Servers.Count == 1 ? CheckVersionResult.ErrorType.Redirect : CheckVersionResult.ErrorType.Success };
        StartGame();
        WaitUntil(() => connector.Servers.Count == 2);
        Assert.Equal([ConnectServerType.LOCAL, ConnectServerType.REVIEW], connector.ServerTypes);
    }

    /// <summary>
    /// The notice about the end of the attack triggers the second login. If that succeeds, the base
    /// loads. If it is refused again, the window opens again, and the next notice must lead to the
    /// restart dialog instead of a third login. Both cases therefore end with two logins.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Login_during_an_attack_is_retried_once_when_the_attack_ends(bool isOver)
    {
        Register();
        (loginResult.Error, loginResult.AttackedEndTime) = (LoginResult.ErrorType.Attacked, DateTime.UtcNow.AddMinutes(3));
        StartGame();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<AttackedUIView>() != null);
        // The window must not open while the loading screen fades in.
        Assert.True(Loader.IsReady);
        // Without a notice the client must keep waiting. The end of the attack is three minutes
        // away, so it can't be reached during this second.
        Step(1);
        Assert.Single(connector.CurrentServer.ReceivedCommands.OfType<LoginCommand>());
        // Must come before the notice, which makes the client log in again and read this result.
        if (isOver)
            loginResult.Error = LoginResult.ErrorType.Success;
        connector.Notices.Enqueue(new EndLoginWaitNotify());
        if (isOver)
        {
            WaitForTown();
        }
        else
        {
            // Waits for the second refusal before sending another notice, so that the two notices
            // can't both fall into the first wait.
            WaitUntil(() => connector.CurrentServer.ReceivedCommands.OfType<LoginCommand>().Count() == 2 && GUIViewNGUI.GetFirstView<AttackedUIView>() != null);
            connector.Notices.Enqueue(new EndLoginWaitNotify());
            WaitUntil(() => session.IsVisibledRestartDialog);
        }
        Assert.Equal(2, connector.CurrentServer.ReceivedCommands.OfType<LoginCommand>().Count());
    }

    [Theory]
    [InlineData(GameMode.BUILD)]
    [InlineData(GameMode.BATTLE)]
    public void Resuming_with_a_lost_connection_reconnects_and_loads_the_home_base(GameMode mode)
    {
        Register();
        StartGame();
        WaitForTown();
        // Only sets the mode; no battle is started. The countdown and the floating text below are
        // leftovers that the reload must clear.
        session.currentMode = mode;
        session.IsMaintenanceCountdown = true;
        session.FloatingTextLabel.Enqueue(15, default, Color.White, extraLong: false, lowPrio: false);
        // The connection is lost while the game is paused, and the restart dialog must not appear
        // during the pause.
        World.SetPaused(true);
        connector.CurrentServer.Close();
        Step(0.1f);
        Assert.False(session.IsVisibledRestartDialog);
        // An error message that is already open must not keep the game from reconnecting.
        DialogManager.Instance.ShowSubmitDialog("情報", "接続に失敗しました。", "OK", static _ => { });
        // As in a replay that runs at four times the normal speed.
        Time.Scale = 4;
        World.SetPaused(false);
        // No step lies between resuming and this check, so the reconnect and the reset of the time
        // scale must happen within the call that ends the pause.
        Assert.Equal((2, false, 1), (connector.Servers.Count, session.IsVisibledRestartDialog, Time.Scale));
        // While the base is loading, the player sees pages to read, but no floating texts of the previous field.
        Step(0.02f);
        Assert.Equal((0, true), (session.FloatingTextLabel.Count, GUIView.CreatedViews.Any(static view => view is SummaryUIView)));
        WaitForTown();
        Assert.True(session is { IsBuildMode: true, FieldObject: not null, IsMaintenanceCountdown: false });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Unread_message_about_an_unfinished_battle_survives_a_lost_connection(bool isMessageOpen)
    {
        Register();
        UnfinishedBattle.StoreOnlineBattleMessage("相手", BattleMode.Multi, null);
        StartGame();
        // Cuts the connection either while the message is open or as soon as the main UI exists.
        // In both cases the player hasn't confirmed the message, so it must still be stored.
        WaitUntil(() => isMessageOpen ? GUIViewNGUI.GetFirstView<MessageBoxUIView>() != null : GUIViewNGUI.GetFirstView<BuildMainUIView>() != null);
        connector.CurrentServer.Close();
        WaitUntil(() => session.IsVisibledRestartDialog);
        // Reading also deletes the message, so it can't appear in a later test.
        Assert.Contains("相手", UnfinishedBattle.ReadAndDeleteMessage());
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void Resuming_returns_to_the_title_screen_if_the_server_has_new_content(int version, bool isSessionKept)
    {
        Register();
        StartGame();
        WaitForTown();
        // Enabled only after the base has loaded, so that it affects the version check on resuming
        // but not the first start.
        settings.EnableDLC = true;
        connector.Responses[typeof(CheckAppVersionCommand)] = new CheckVersionResult { DLCListVersion = version };
        World.SetPaused(true);
        connector.CurrentServer.Close();
        World.SetPaused(false);
        Step(0.5f);
        // Both cases connect a second time, because the content version comes with the new version
        // check. With version 1 the session object must be gone, with version 0 it stays.
        Assert.Equal((2, isSessionKept), (connector.Servers.Count, session.Exists()));
    }

    [Fact]
    public void Session_for_an_account_transfer_ends_after_the_version_check()
    {
        Register();
        var calls = 0;
        // Uses Instantiate instead of StartGame, because this mode is set directly on the session
        // and needs no field. The counter would also reveal a callback that runs twice.
        Instantiate().SetInheritingAccountMode(() => calls++);
        Step(1);
        Assert.Equal((1, false, false), (calls, session.IsConnected, GameEnvironment.IsCompletedDLCComponent));
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is SummaryUIView);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Refund_request_is_marked_for_the_server_and_shows_its_answer(bool isGranted)
    {
        Register();
        var ends = 0;
        connector.Responses[typeof(TryRepaymentCommand)] = new TryRepaymentCommand.Result { IsSuccess = isGranted, Message = "答え" };
        // The mode's callback first asks for the server address and opens the refund dialog only
        // when that succeeds. The innermost callback counts how often the dialog ends: once after
        // a granted request is closed, never after a refusal, which leads to the restart dialog.
        Instantiate().SetRepaymentingAccountMode(() => session.GetIpAddress(
            null, () => session.ShowRepaymentDialog(GameLogicComponent.LoadUserCertification()!, () => ends++), isRepaymentOrInheriting: true));
        if (isGranted)
            Press<MessageBoxUIView>("CancelButton");
        else
            WaitUntil(() => session.IsVisibledRestartDialog);
        Assert.Equal(isGranted ? 1 : 0, ends);
        // The request is marked as one for a refund or an account transfer.
        var request = connector.CurrentServer.ReceivedCommands.OfType<GetServerIpDispatchCommand>().Single();
        // Service ID and time differ from run to run, so they are copied from the received
        // request. Comparing the bytes then covers the remaining serialized values, including the
        // flag passed as true.
        var expected = new GetServerIpDispatchCommand(-1, true) { ServiceId = request.ServiceId, CommandTime = request.CommandTime };
        Assert.Equal(SerializeUtils.GetByteArray(expected), SerializeUtils.GetByteArray(request));
    }

    [Fact]
    public void Server_time_is_used_and_a_manipulated_clock_ends_the_session()
    {
        Register();
        StartGame();
        WaitForTown();
        // Two days ahead of the device's clock, so a time within a minute of it can only come from
        // the server.
        var time = DateTime.UtcNow.AddDays(2);
        connector.CurrentServer.SendServerTime(time);
        Step(0.1f);
        Assert.Equal(time, TimeService.UtcNow, TimeSpan.FromMinutes(1));
        Assert.Equal(time, session.CurrentServerTime, TimeSpan.FromMinutes(1));
        var previousTime = session.CurrentServerTime;
        // The time must advance by itself, without another message from the server.
        Polling.WaitUntil(() => session.CurrentServerTime > previousTime, "The server's time doesn't advance");
        // A server time from before the device went to sleep must not count as a changed clock.
        connector.Responses.Remove(typeof(GetServerDateTimeCommand));
        World.SetPaused(true);
        World.SetPaused(false);
        connector.CurrentServer.SendServerTime(time.AddMinutes(-20));
        Step(0.1f);
        Assert.False(session.IsVisibledRestartDialog);
        // Single also checks that resuming has sent exactly one request for the time.
        connector.CurrentServer.Respond(connector.CurrentServer.PendingRequests.Single(static future => future.Command is GetServerDateTimeCommand), time);
        Step(0.1f);
        // Once the request is answered, server times are compared again: being 7 minutes behind
        // now ends the session, whereas 20 minutes behind was ignored while the answer was
        // pending.
        connector.CurrentServer.SendServerTime(time.AddMinutes(-7));
        Step(0.1f);
        Assert.True(session.IsVisibledRestartDialog);
    }

    /// <summary>
    /// Stores what a returning player has, so that the start skips the terms and the choice of a
    /// name. Must run before the session starts. The login test expects the ID 7.
    /// </summary>
    private static void Register()
    {
        GameLogicComponent.AgreeTermsOfService();
        GameLogicComponent.SaveUserCertificationFile(new UserCertification { UserId = 7, Hash = "secret" });
    }

    private static void DeleteAccountFiles()
    {
        FileUtils.DeleteFiles(GameLogicComponent.termsOfServiceConditionFilenames);
        FileUtils.DeleteFiles(GameLogicComponent.oldUserCertificationFilenames);
        // The credentials for all servers of this type: each custom server has its own file.
        FileUtils.DeleteFilesWithWildcard($"c{ConnectServerType.LOCAL}*.dat");
    }

    private GameLogicComponent Instantiate()
        => session = Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/GameLogic").GetComponent<GameLogicComponent>()!;

    /// <summary>
    /// The static flag is set last, when both prefabs exist.
    /// </summary>
    private void StartGame()
    {
        Instantiate();
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/Swipe and Pinch");
        GameLogicComponent.IsSceneBuilt = true;
    }

    private void WaitForTown() => WaitUntil(() => session is { IsFinishedBuildMainUI: true, IsCreatedField: true });

    /// <summary>
    /// Waits for the window, then lets half a second pass before the click and after it, so callers
    /// can check the effect at once.
    /// </summary>
    private void Press<VIEW>(string button) where VIEW : GUIViewNGUI
    {
        WaitUntil(static () => GUIViewNGUI.GetFirstView<VIEW>() != null);
        Step(0.5f);
        Click<VIEW>(button);
        Step(0.5f);
    }

    private void EnterName(string name)
    {
        WaitUntil(static () => GUIViewNGUI.GetFirstView<GUISinglePopupView>()?.RootObject!.FindInChildren("UserNameLabel") != null);
        // Otherwise focusing the field could clear the text set here before the button is pressed.
        var field = Scene.Find("UserNameLabel")!.GetComponent<TextInput>()!;
        (field.ClearsOnFocus, field.Text) = (false, name);
        Press<GUISinglePopupView>("OkButton");
    }

    /// <summary>
    /// Connects at once and without a network, and records each connection for the assertions.
    /// </summary>
    private sealed class FakeServerConnector : ServerConnector
    {
        /// <summary>
        /// A value is the answer itself, a delegate that creates it when the command arrives, or an
        /// exception to report as a failure. A command without an entry stays pending.
        /// </summary>
        public Dictionary<Type, object> Responses { get; } = [];

        /// <summary>A separate server for each connection, the latest one last.</summary>
        public List<FakeServer> Servers { get; } = [];

        /// <summary>
        /// Parallel to Servers: both lists grow by one element per connection.
        /// </summary>
        public List<ConnectServerType> ServerTypes { get; } = [];

        public Queue<object> Notices { get; } = [];

        /// <summary>
        /// Throws before the first connection, so tests must first wait until there is one.
        /// </summary>
        public FakeServer CurrentServer => Servers[^1];

        /// <summary>
        /// The server is added before the callback runs, because the callback may already use
        /// CurrentServer.
        /// </summary>
        public override TransportCommandExecutor Connect(ServerInfo server, Action onConnected)
        {
            ServerTypes.Add(server.ServerType);
            Servers.Add(new FakeServer(Responses) { RespondsToServiceRequests = true });
            onConnected();
            return CurrentServer;
        }

        /// <summary>
        /// Receivers share one queue, so each notice is delivered once, to whichever receiver asks
        /// first.
        /// </summary>
        public override NotificationReceiver OpenNotificationConnection(ServerInfo server, UserCertification certification) => new Receiver(Notices);
    }

    private sealed class Receiver(Queue<object> notices) : NotificationReceiver
    {
        /// <summary>
        /// Never reports a loss, so tests cut the connection only by closing the fake server.
        /// </summary>
        public override bool IsDisconnection => false;

        public override void Update(DateTime utcNow)
        {
        }

        public override object? GetNotification() => notices.TryDequeue(out var notice) ? notice : null;

        public override void Close()
        {
        }
    }
}
