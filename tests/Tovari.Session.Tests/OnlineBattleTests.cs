/*
 * Plays battles against players, stages and replays in a running client, while the test decides
 * when and how the server answers. Server.Responses holds answers that are given without further
 * action, whereas Respond and RespondWithError answer a pending command at a chosen moment, so
 * that the client can be examined before and after. Server.ReceivedCommands shows what the client
 * has sent. PrepareBattle leads to the battle screen and Assault from there into the running
 * battle; Attack does both. For stages, PrepareStage leads to the battle screen, and RequestStage
 * stops earlier, while the stage's resources are still awaited.
 */
namespace Tovari;

/// <summary>Tests battles, replays and the search for opponents with a server.</summary>
[Collection("Shared state")]
public sealed class OnlineBattleTests : OnlineTest
{
    private const int STAGE_ID = 101;

    /// <summary>A fixed time, for example when the opponent was found or when a replay began.</summary>
    private static readonly DateTime searchTime = new(2026, 1, 2, 3, 4, 5, DateTimeKind.Utc);

    /// <summary>
    /// Registers the services and default answers that setting up a battle needs. The bonus
    /// campaign is valid from the minimum to the maximum date, so it doesn't depend on the clock.
    /// Tests that want to stop the setup halfway remove this answer again and respond later.
    /// </summary>
    public OnlineBattleTests()
    {
        RegisterService(new BattleServiceExecutor());
        RegisterService(new CampaignServiceExecutor());
        RegisterService(new ReinforcementServiceExecutor());
        Server.Responses[typeof(GetServerDateTimeCommand)] = DateTime.UtcNow;
        Server.Responses[typeof(GetBonusCampaignInfoCommand)]
            = new BonusCampaignInfo(1, BonusCampaignType.FreeBattleExp, FixedPoint.ONE, DateTime.MinValue, DateTime.MaxValue);
    }

    /// <summary>
    /// Ends a battle with the stop button and holds back the answer to CheckBattleEndCommand, to
    /// show that the client waits for the server's verdict instead of presenting its own result.
    /// </summary>
    [Fact]
    public void Online_battle_result_appears_after_the_server_has_sent_the_reward()
    {
        // The server's wallet is a copy with a different amount of gold, so that 77 in the
        // player's resources can only come from the response.
        var wallet = Player.Instance!.Resources.Clone();
        wallet.Gold.UpdateAmount(77, ResourceChangeReason.UNKNOWN);
        Server.Responses[typeof(GetLatestUserResourcesCommand)] = new LatestUserResources(wallet);
        // The inputs are confirmed automatically, which leaves the check of the battle as the
        // request that the client waits for.
        Server.Responses[typeof(AddReplayStepCommand)] = true;
        var battle = Attack();
        battle.BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        // The end of the battle alone must not change the player's wheat, as the server decides
        // about the loot.
        Assert.Equal(Player.Instance.Resources.Wheat.Amount, battle.BattleStatus.GetResourceAmountBeforeBattle(ResourceType.Wheat));
        Step(5);
        // The result isn't shown until the server has sent the reward.
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is BattleResultUIView);

        // A negative number of points can't be mistaken for the default value 0.
        Respond<CheckBattleEndCommand>(new BattleReward { DiffPoint = -12 });
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is BattleResultUIView));
        Assert.Equal((-12, 77), (battle.BattleResult.DiffPoint, Player.Instance.Resources.Gold.Amount));
        // The server needs the inputs before it can check the battle.
        Assert.True(Server.ReceivedCommands.FindIndex(static command => command is AddReplayStepCommand) is >= 0 and var inputs
            && inputs < Server.ReceivedCommands.FindIndex(static command => command is CheckBattleEndCommand));
    }

    /// <summary>
    /// Plays a main stage and a side stage from the setup to the paid rewards. The two differ in
    /// the bonus campaign that the client must ask for. The state before the battle is chosen so
    /// that each value in the report can be recognized: the second team, 1234 gold left in the
    /// stage, and a first medal that was received earlier.
    /// </summary>
    [Theory]
    [InlineData(STAGE_ID, BonusCampaignType.MainStoryExp)]
    [InlineData(10011, BonusCampaignType.SubStoryExp)]
    public void Stage_report_matches_the_battle_and_only_new_rewards_are_paid(int stage, BonusCampaignType bonus)
    {
        var player = Player.Instance!;
        // Fills the second team with the same cards and selects it, so that the report must
        // contain team number 1. With the first team, a report that ignored the selection would
        // look right too.
        player.Teams[1].CardList.AddRange(player.SelectedTeam.CardList);
        player.SelectedTeamIndex = 1;
        var gold = new BaseResource(ResourceType.Gold);
        // The test keeps this object, which the session uses as the stage's remaining gold, and
        // can therefore see later that the battle has emptied it.
        gold.Initialize(1234, 1234);
        session.RemainingCampaignResources = new() { [stage] = new([gold], [true, false, false], null) };
        // Puts a ranking into the cache before the battle. The check near the end of the test
        // would prove nothing if the cache had been empty from the start.
        StageClearTimeRankingCache.Instance.GetMyRank(stage, 0, static _ => { });
        Respond<GetStageClearTimeRankingDataCommand>(new StageClearTimeRankingData(stage, null, null, -1));
        session.SingleStageInfo = new(AllStoryData.GetStageById(stage), [], null, default);
        // The server lends three units of the first card, which the player must have at his
        // disposal once the stage is prepared.
        Server.Responses[typeof(GetCampaignResourcesAndReinforceUnitsCommand)]
            = new CampaignResourcesAndReinfoerceUnits(new() { [ResourceType.Gold] = 1234 }, [new(player.Cards[0], 3)], DateTime.UtcNow);
        PrepareStage(stage);
        Assert.Equal(bonus, GetFirstArgumentOfEachCall<GetBonusCampaignInfoCommand, PlayerService>().Last());
        Assert.Equal(3, player.GetAvailableReinforcementUnitCount());
        Assert.Equal([true, false, false], session.BattleMedalRewards!.Select(static medal => medal.Single().IsGot));

        var battle = DeployAllCards();
        // The intermediate report needs a running battle: its end time is the moment of the
        // report, so it must lie between 1 and the current game time.
        WaitUntil(() => battle.Scheduler.GameTime > 0);
        Step(0.1f);
        Assert.InRange(ReadReport<MidstreamReportCampaignResultCommand>().BattleResult!.BattleEndTime, 1, battle.Scheduler.GameTime);
        // Destroying the whole base yields the maximum number of stars and all of the loot, which
        // the values in the report rely on.
        DestroyAllBuildings(battle);
        Respond<ReportCampaignResultCommand>(new ReportCampaignResult(player.Resources.Clone(), [new(new Velmora.EvolutionMaterial(80000101, 2), true)]));
        var report = ReadReport<ReportCampaignResultCommand>();
        Assert.Equal((stage, BattleResult.MAX_STARS, 1, 0), (report.StageNum, report.StarNum, report.TeamNum, report.RemainingRes[ResourceType.Gold]));
        // The server simulates the same battle, for which it needs the seed and the start time.
        Assert.Equal((session.RngSeed, session.BattleStartTime), (report.RngSeed, report.BattleStartTime));
        // The report has a summon counter for each card of the team. The keys of a dictionary have
        // no guaranteed order, so both sides are sorted.
        Assert.Equal(battle.Team.CardList.Select(static card => card.Id).Order(), report.SummonCounters.Keys.Order());
        // The report contains all inputs, so they aren't sent separately.
        Assert.Empty(Server.ReceivedCommands.OfType<AddReplayStepCommand>());
        // The client requests all units in its reinforcement castle, because it ignored new ones during the battle.
        Assert.Single(Server.ReceivedCommands.OfType<SyncReinforcementCommand>());
        // All gold was looted, so none is left for the next attempt.
        Assert.Equal(0, gold.Amount);
        // A cached ranking would be passed to the callback at once, and the callback fails the
        // test. If the battle has removed the ranking, the client has to ask the server again, and
        // the callback doesn't run because no answer is given.
        StageClearTimeRankingCache.Instance.GetMyRank(stage, 0, static _ => Assert.Fail("The outdated ranking is still cached"));
        // The medal for one star is missing, because it was marked as received before the battle.
        // Rewards for the clear time are left out, since they don't depend on this state.
        Assert.Equal([2, 3, 0], battle.BattleResult.RewardList!.Where(static reward => !reward.IsClearTimeReward).Select(static reward => reward.Stars));

        // Reads the latest report of the given type. Intermediate and final reports are different
        // commands, but both have the same interface as their first argument.
        ReportCampaignResultCommand.IArguments ReadReport<TCommand>() where TCommand : ServiceFunctionCommand
            => (ReportCampaignResultCommand.IArguments)GetFirstArgumentOfEachCall<TCommand, CampaignService>().Last()!;
    }

    /// <summary>
    /// Follows a victory from the setup to the return home. In a normal battle against a player it
    /// counts once for the quest and the rank; in a league battle it counts for neither, though the
    /// trophy condition is updated in both modes.
    /// </summary>
    [Theory]
    [InlineData(BattleMode.Multi, BonusCampaignType.FreeBattleExp, 1)]
    [InlineData(BattleMode.League, BonusCampaignType.LeagueBattleExp, 0)]
    public void Victory_over_a_player_counts_only_for_its_battle_mode(BattleMode mode, BonusCampaignType bonus, int counted)
    {
        var player = Player.Instance!;
        Server.Responses[typeof(AddReplayStepCommand)] = true;
        Server.Responses[typeof(GetLatestUserResourcesCommand)] = new LatestUserResources(player.Resources.Clone());
        // Gives the session a list of found opponents, so that the null expected after the victory
        // shows that the list was cleared.
        session.BattleTargetInfos = [new() { UserId = 77 }];
        var battle = Attack(mode, [new(player.Cards[0], 3)], [new BattleMedalReward([new(80000101, 2)])]);
        Assert.Equal(bonus, GetFirstArgumentOfEachCall<GetBonusCampaignInfoCommand, PlayerService>().Last());
        // Reinforcements, medals and the time of the search came with the opponent's data, and
        // must have reached the player and the session unchanged.
        Assert.Equal((3, 2, searchTime), (player.GetAvailableReinforcementUnitCount(), session.BattleMedalRewards!.Single().Single().Reward.Number, session.BattleSearchedTime));
        // During the battle, commands have the start of the battle as their time, as in the server's simulation.
        Assert.Equal(session.BattleStartTime, session.GetCommandTime());

        DestroyAllBuildings(battle);
        // The reward is far larger than the room for gold, so that a message about the excess is
        // due. The last part of the test checks when it appears.
        Respond<CheckBattleEndCommand>(new BattleReward { RewardResources = { new(ResourceType.Gold, 100_000_000) } });
        // The server is told the end time as the second argument, and it must match that of the
        // client's own result.
        Assert.Equal(battle.BattleResult.BattleEndTime, GetServiceArguments<CheckBattleEndCommand, BattleService>().Single()[1]);
        Step(0.5f);
        // An opponent who has been fought must not remain selected, or he could be attacked again
        // without a new search.
        Assert.Equal((null, null, false), (session.BattleTargetInfos, session.TargetPlayer, session.IsLastBattleDefeated));
        Assert.Equal(counted, player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.WinBattle)));
        // Commands that change the player are sent wrapped in a PlayerExecuteCommand, so the types
        // of the inner commands are compared.
        var sentCommands = Server.ReceivedCommands.OfType<PlayerExecuteCommand>().Select(static command => command.PlayerCommand.GetType()).ToList();
        Assert.Equal((counted, 1), (sentCommands.Count(static type => type == typeof(UpdateRankCommand)), sentCommands.Count(static type => type == typeof(UpdateTrophyQuestConditionCommand))));

        // The message about rewards that the player has no room for appears only when he isn't waiting for a response.
        Server.Responses.Remove(typeof(GetLatestUserResourcesCommand));
        Server.Responses[typeof(CheckShieldCommand)] = new ShieldStatus();
        var isHome = false;
        // The callback requests the resources as soon as the player is home. Their answer was
        // removed from the responses above, so this request stays open and the client is waiting
        // when the message would be due.
        session.ReturnToBuildMode(false, () =>
        {
            isHome = true;
            session.SyncUserResourceFromServer(null);
        });
        WaitUntil(() => isHome);
        Step(0.5f);
        // The town stays hidden until the response arrives, because the response could open another screen.
        Assert.True(Loader.IsFullScreen);
        Assert.Null(GUIViewNGUI.GetFirstView<MessageBoxUIView>());
        Respond<GetLatestUserResourcesCommand>(new LatestUserResources(player.Resources.Clone()));
        Step(0.5f);
        Assert.NotNull(GUIViewNGUI.GetFirstView<MessageBoxUIView>());
    }

    [Fact]
    public void Command_time_is_fixed_while_the_player_prepares_an_attack()
    {
        // PrepareBattle stops before the assault. Although a second passes on the battle screen,
        // commands keep the start of the battle as their time.
        PrepareBattle();
        Step(1);
        Assert.Equal(session.BattleStartTime, session.GetCommandTime());
        Click<BattleScreenUIView>("StopBattleButton");
        Respond<BattleCancelCommand>(true);
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        // Back at home, the commands must follow the clock again instead of keeping the time of
        // the cancelled battle.
        Assert.NotEqual(session.BattleStartTime, session.GetCommandTime());
    }

    /// <summary>
    /// The server fails at one of two points. Without a verdict, the check of the battle itself is
    /// refused; with one, the check succeeds but the request for the updated resources fails. In
    /// both cases the client can't know the player's true resources, so it must demand a restart
    /// and leave the gold as it was.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Battle_without_a_server_result_pays_nothing_and_requires_a_new_login(bool isJudged)
    {
        Server.Responses[typeof(AddReplayStepCommand)] = true;
        var gold = Player.Instance!.Resources.Gold.Amount;
        Attack().BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        if (isJudged)
        {
            Respond<CheckBattleEndCommand>(new BattleReward());
            RespondWithError<GetLatestUserResourcesCommand>();
        }
        else
        {
            RespondWithError<CheckBattleEndCommand>();
        }
        Assert.True(session.IsVisibledRestartDialog);
        Assert.Equal(gold, Player.Instance.Resources.Gold.Amount);
    }

    [Fact]
    public void Failure_to_send_battle_inputs_ends_the_session()
    {
        // No automatic answer to AddReplayStepCommand exists in this test, so the inputs are still
        // unconfirmed and can be refused.
        Attack().BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        RespondWithError<AddReplayStepCommand>();
        Assert.True(session.IsVisibledRestartDialog);
    }

    /// <summary>
    /// Refuses the same quest update in three phases: before the assault, during the battle and on
    /// the result screen. Each time the player just closes the error message and goes on where he
    /// was.
    /// </summary>
    [Fact]
    public void Battle_continues_after_an_unrelated_request_is_refused()
    {
        RegisterService(new QuestServiceExecutor());
        new ServerNotificationHandler(session).RegisterPlayerHandlers();
        Server.Responses[typeof(AddReplayStepCommand)] = true;
        Server.Responses[typeof(GetLatestUserResourcesCommand)] = new LatestUserResources(Player.Instance!.Resources.Clone());
        PrepareBattle();
        RefuseQuestUpdate();
        Assert.True(session.IsPrebattleMode);

        var battle = Assault();
        RefuseQuestUpdate();
        var time = battle.Scheduler.GameTime;
        Step(2);
        // The same battle object and an advancing game time show that the battle was neither
        // replaced nor stopped by the error.
        Assert.True(session.currentMode == GameMode.BATTLE && session.Field!.BattlePlayer == battle && battle.Scheduler.GameTime > time);

        battle.BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        Respond<CheckBattleEndCommand>(new BattleReward());
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is BattleResultUIView));
        RefuseQuestUpdate();
        Assert.Contains(GUIView.CreatedViews, static view => view is BattleResultUIView);

        // The notification makes the client send its queued quest updates. The server refuses
        // them, and the click closes the resulting message, so that it can't cover the next phase.
        void RefuseQuestUpdate()
        {
            session.ProcessNotificationOnce(new NeedApplyQuestConditionQueueNotify());
            RespondWithError<ApplyQuestUpdateQueueCommand>();
            Click<MessageBoxUIView>("OkButton");
            Step(1);
        }
    }

    /// <summary>
    /// A single sleep of 3600 seconds outlasts the battle. Of two sleeps of 100 seconds, the first
    /// is still harmless, and only both together, 200 seconds, exceed the time that is left.
    /// </summary>
    [Theory]
    [InlineData(3600, 1)]
    [InlineData(100, 2)]
    public void Sleeping_through_an_online_battle_restarts_the_session(int seconds, int sleeps)
    {
        Attack();
        var restarts = 0;
        session.ReStartGameObservers += () => restarts++;
        for (var i = 0; i < sleeps; i++)
        {
            // Checked before each sleep, so in the second case it also proves that the first 100
            // seconds caused no restart.
            Assert.Equal(0, restarts);
            session.ResumeBattleOrRestart(TimeSpan.FromSeconds(seconds));
        }
        Assert.Equal(1, restarts);
        // A battle that was slept through must not be submitted with the client's outdated state.
        Assert.DoesNotContain(Server.ReceivedCommands, static command => command is CheckBattleEndCommand);
    }

    /// <summary>If the game sent the inputs before the next login, the battle service would be unavailable for the whole session.</summary>
    [Fact]
    public void Inputs_of_a_missed_battle_are_not_sent_to_the_next_connection()
    {
        var battle = Attack();
        // Puts an input into the queue, so that there is something the client could send by
        // mistake.
        battle.PushBattleEventQueue(new HQCreationEvent(0, -1));
        session.ResumeBattleOrRestart(TimeSpan.FromHours(1));
        // Waits until the queue is due to be sent. Before that moment, a queue that is still
        // present would prove nothing.
        WaitUntil(() => battle.IsNeedFlushBattleEventQueue);
        Step(1);
        Assert.NotNull(battle.ControlEventQueue);
    }

    [Theory]
    [InlineData(1, "battle_reward1")]
    [InlineData(0, "battle_reward2")]
    public void Battle_screen_shows_the_medals_for_a_boost_that_was_active_when_the_opponent_was_found(int minutesLeft, string medal)
    {
        // The boost's length is counted from the command time, so subtracting that time makes the
        // boost end at searchTime plus minutesLeft. With 1 it was still active when the opponent
        // was found, and with 0 it had just ended. The current time has no influence on the
        // result.
        Player.Instance!.BoostBattleEvolutionMaterial(searchTime.AddMinutes(minutesLeft) - TimeService.CommandTime, FixedPoint.ONE);
        PrepareBattle(medals: [new([new(80000101, 1)]), new([new(80000101, 2)])]);
        var row = GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.RootObject!.FindInChildren("RewardsGrid_2", includeInactive: true)!;
        Assert.Equal(medal, row.GetComponentInNamedChild<SpriteWidget>("Medal", includeInactive: true)!.SpriteName);
    }

    /// <summary>If the machine sleeps while the opponent's base is loading, this counts as battle time, because the server doesn't wait.</summary>
    [Theory]
    [InlineData(1200, 1)]
    [InlineData(60, 0)]
    public void Sleeping_while_the_opponents_base_loads_counts_as_battle_time(int seconds, int restarts)
    {
        // The counter starts at the expected number of restarts and goes down with each one. Zero
        // at the end therefore means exactly as many as expected, and one too many would give -1.
        session.ReStartGameObservers += () => restarts--;
        session.SetBattleData(new BattleTargetDetails(session.ClonePlayer(Player.Instance!), 5, DateTime.UtcNow, searchTime, null, null, null));
        // Nothing waits for the setup here, so that the sleep falls into the loading of the base.
        session.SetupBattle(BattleMode.Multi, false);
        session.ResumeBattleOrRestart(TimeSpan.FromSeconds(seconds));
        Assert.Equal(0, restarts);
        // After the short sleep the battle goes on, but at most 60 seconds may be left on its
        // screen, because the sleep has been deducted. After 1200 seconds the session restarts, so
        // no battle screen is expected.
        if (seconds == 60)
        {
            WaitForBattleScreen();
            WaitUntil(static () => GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.RemainingSeconds is > 0 and <= 60);
        }
    }

    /// <summary>
    /// A request without an answer may have started a battle on the server, so a sleep of 20
    /// minutes must restart the session. After a refusal no battle exists, and the same sleep has
    /// no effect.
    /// </summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Sleeping_during_a_pending_battle_request_restarts_the_session(bool isRefused, int restarts)
    {
        RegisterService(new LeagueServiceExecutor());
        // Counts down from the expected number of restarts, so that zero is right in both cases.
        session.ReStartGameObservers += () => restarts--;
        new LeagueBattleConfirmPopupAction(null, new LeagueMatchingUser()).RequestBattle();
        if (isRefused)
            RespondWithError<RequestLeagueBattleStartCommand>();
        session.ResumeBattleOrRestart(TimeSpan.FromMinutes(20));
        Assert.Equal(0, restarts);
    }

    /// <summary>
    /// Maintenance is announced either before the player confirms the attack or while the server's
    /// answer is on its way. In the first case no request may be sent. In the second one request
    /// has been sent, but the battle must not begin although the server has supplied an opponent.
    /// </summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void League_battle_does_not_start_shortly_before_maintenance(bool isAnnounced, int requests)
    {
        RegisterService(new LeagueServiceExecutor());
        session.IsMaintenanceCountdown = isAnnounced;
        new LeagueBattleConfirmPopupAction(new() { EndDate = DateTime.MaxValue }, new()).Perform();
        Step(0.5f);
        Click<LeagueBattleConfirmPopupView>("AttackButton");
        if (!isAnnounced)
        {
            Step(0.5f);
            // The announcement comes between request and response, so a check made before the
            // request isn't enough.
            session.IsMaintenanceCountdown = true;
            Respond<RequestLeagueBattleStartCommand>(new BattleTargetDetails(session.ClonePlayer(Player.Instance!), 5, DateTime.UtcNow, searchTime, null, null, null));
        }
        WaitUntil(static () => GUIViewNGUI.GetFirstView<MessageBoxUIView>() != null);
        Step(0.5f);
        Assert.Equal(requests, Server.ReceivedCommands.OfType<RequestLeagueBattleStartCommand>().Count());
        Assert.True(session.IsBuildMode);
    }

    /// <summary>
    /// Leagues and tournaments have separate services and commands, but a refusal must look the
    /// same in both: a message with the text for the error type, and the player stays at home.
    /// </summary>
    [Theory]
    [InlineData(BattleMode.League)]
    [InlineData(BattleMode.Tournament)]
    public void Class_battle_refused_by_the_server_shows_the_reason(BattleMode mode)
    {
        var refusal = new BattleTargetDetails(SelectBattleTargetErrorType.ALREADY_SELECTED);
        if (mode == BattleMode.League)
        {
            RegisterService(new LeagueServiceExecutor());
            new LeagueBattleConfirmPopupAction(null, new()).RequestBattle();
            Respond<RequestLeagueBattleStartCommand>(refusal);
        }
        else
        {
            RegisterService(new TournamentServiceExecutor());
            new TournamentBattleConfirmPopupAction(new(), static () => { }).RequestBattle();
            Respond<RequestTournamentBattleStartCommand>(refusal);
        }
        Step(0.5f);
        Assert.True(MessageBoxUIView.IsOpen("情報", UIUtils.ConversionBattleTargetErrorType(refusal.ErrorType), MessageBoxType.Ok, null));
        Assert.True(session.IsBuildMode);
    }

    /// <summary>
    /// Maintenance is announced after the opponent was found but before the battle is set up. The
    /// client then has to give the opponent back with a BattleCancelCommand, except in a league,
    /// where none may be sent.
    /// </summary>
    [Theory]
    [InlineData(BattleMode.Multi, 1)]
    [InlineData(BattleMode.Tournament, 1)]
    [InlineData(BattleMode.League, 0)]
    public void Opponent_found_shortly_before_maintenance_is_released_except_in_leagues(BattleMode mode, int cancelled)
    {
        session.SetBattleData(session.ClonePlayer(Player.Instance!), 5, DateTime.UtcNow);
        session.IsMaintenanceCountdown = true;
        session.SetupBattle(mode, false);
        WaitUntil(static () => GUIViewNGUI.GetFirstView<MessageBoxUIView>() != null);
        Step(0.5f);
        Assert.Equal(cancelled, Server.ReceivedCommands.OfType<BattleCancelCommand>().Count());
    }

    /// <summary>
    /// Lets the setup fail in the middle, at the request for the bonus campaign. The opponent is
    /// then released in the same modes as before maintenance, and the player must arrive in his
    /// own, completely loaded town.
    /// </summary>
    [Theory]
    [InlineData(BattleMode.Multi, 1)]
    [InlineData(BattleMode.League, 0)]
    public void Opponent_is_released_except_in_leagues_if_the_battle_setup_fails(BattleMode mode, int cancelled)
    {
        // Without the default answer the setup stops at this request, which the test can then
        // refuse.
        Server.Responses.Remove(typeof(GetBonusCampaignInfoCommand));
        session.SetBattleData(session.ClonePlayer(Player.Instance!), 5, DateTime.UtcNow);
        session.SetupBattle(mode, false);
        WaitUntil(() => Server.ReceivedCommands.Any(static command => command is GetBonusCampaignInfoCommand));
        RespondWithError<GetBonusCampaignInfoCommand>();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<MessageBoxUIView>() != null);
        Step(0.5f);
        Click<MessageBoxUIView>("OkButton");
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Equal(cancelled, Server.ReceivedCommands.OfType<BattleCancelCommand>().Count());
        // A failed setup must leave no open battle behind. If it did, a sleep of 20 minutes at
        // home would restart the session.
        var restarts = 0;
        session.ReStartGameObservers += () => restarts++;
        session.ResumeBattleOrRestart(TimeSpan.FromMinutes(20));
        Assert.Equal(0, restarts);
    }

    [Fact]
    public void Leaving_an_opponent_waits_until_the_server_confirms_the_cancellation()
    {
        PrepareBattle();
        Click<BattleScreenUIView>("StopBattleButton");
        // A second passes without an answer, and the client must still be at the opponent's base.
        // Leaving earlier would let the player act while the server still considers the battle
        // open.
        Step(1);
        Assert.True(session.IsPrebattleMode);
        Respond<BattleCancelCommand>(true);
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
    }

    /// <summary>
    /// Searches once and attacks the same opponent twice. The first attack is refused because of
    /// his shield, and the second succeeds from the same list, without another search.
    /// </summary>
    [Fact]
    public void Opponent_refused_by_the_server_can_be_attacked_later()
    {
        // The variable gold refers to the player's live resource, so its amount changes with the
        // search. That is why the amount and the price are read beforehand.
        var (gold, price) = (Player.Instance!.Resources.Gold, Player.Instance.CalculateSearchBattleTargetsResource().Amount);
        var before = gold.Amount;
        new SelectBattlePlayerUIAction(EvolutionMaterialKind.Ring, null).Perform();
        Respond<GetBattleTargetsCommand>(new BattleTargets(BattleTargetsError.NONE) { BattleTargetInfos = [new() { UserId = 77, Name = "相手" }] });
        Assert.Equal(before - price, gold.Amount);

        Click<SelectBattlePlayerUIView>("PlayerItem0");
        Respond<RequestBattleStartCommand>(new BattleTargetDetails(SelectBattleTargetErrorType.SHIELDED));
        Click<MessageBoxUIView>("OkButton");
        // The refusal must not have begun a battle, or the second click below couldn't start one
        // from the list.
        Assert.True(session.IsBuildMode);

        Click<SelectBattlePlayerUIView>("PlayerItem0");
        var opponent = session.ClonePlayer(Player.Instance);
        Respond<RequestBattleStartCommand>(new BattleTargetDetails(opponent, 5, DateTime.UtcNow, searchTime, null, null, null));
        WaitForBattleScreen();
        // The session uses the player object from the second response, not data left over from the
        // refused attempt.
        Assert.Same(opponent, session.TargetPlayer);
    }

    /// <summary>
    /// Closes the search window while the request is under way. The server has carried out the
    /// search anyway, so the player pays the price, and the opponents are kept for this material
    /// instead of being lost with the window.
    /// </summary>
    [Fact]
    public void Opponents_found_after_closing_the_search_are_paid_for_and_kept()
    {
        var (gold, price) = (Player.Instance!.Resources.Gold, Player.Instance.CalculateSearchBattleTargetsResource().Amount);
        var before = gold.Amount;
        new SelectBattlePlayerUIAction(EvolutionMaterialKind.Ring, null).Perform();
        Step(0.1f);
        var view = GUIView.CreatedViews.OfType<SelectBattlePlayerUIView>().Single();
        GUIStackableView.CloseAllWindows();
        Step(0.5f);
        // Makes sure that the window is really gone before the response arrives, as the test would
        // otherwise check the ordinary case.
        Assert.False(view.RootObject.Exists());
        Respond<GetBattleTargetsCommand>(new BattleTargets(BattleTargetsError.NONE) { BattleTargetInfos = [new() { UserId = 77, Available = true }] });
        Assert.Equal(before - price, gold.Amount);
        Assert.Equal(77, Assert.Single(SelectBattlePlayerUIAction.GetPaidOpponents(EvolutionMaterialKind.Ring)!).UserId);
    }

    [Fact]
    public void Opponent_search_is_refused_shortly_before_maintenance()
    {
        session.IsMaintenanceCountdown = true;
        new SelectBattlePlayerUIAction(EvolutionMaterialKind.Ring, null).Perform();
        Step(1);
        Click<MessageBoxUIView>("OkButton");
        Step(1);
        // The search must be stopped before the request, because a search that the server has
        // answered costs gold.
        Assert.Empty(Server.ReceivedCommands.OfType<GetBattleTargetsCommand>());
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is SelectBattlePlayerUIView);
    }

    /// <summary>
    /// The material list is opened over the quest window and closed again before its response
    /// arrives. The refusal normally closes the list; now the quest window is on top, and it must
    /// not be closed in its place.
    /// </summary>
    [Fact]
    public void Late_refusal_of_the_material_list_closes_no_other_window()
    {
        new QuestUIAction().Perform();
        new SelectEvolutionMaterialTypeUIAction().Perform();
        GUIStackableView.BackWindow();
        Step(0.5f);
        Respond<GetEvolutionMaterialTypesCommand>(new SelectEvolutionMaterialTypes { Error = SelectEvolutionMaterialTypes.ErrorType.MAINTENANCE });
        Step(0.5f);
        Assert.IsType<QuestUIView>(Assert.Single(GUIView.CreatedViews.OfType<GUIWindowedView>()));
    }

    [Fact]
    public void Repeated_opponent_search_keeps_the_selected_material()
    {
        new SelectBattlePlayerUIAction(EvolutionMaterialKind.Ring, null).Perform();
        Respond<GetBattleTargetsCommand>(new BattleTargets(BattleTargetsError.NONE));
        Step(1);
        // This button searches again. The new request must contain the ring as before, not a
        // default value, which the two recorded arguments confirm.
        Click<SelectBattlePlayerUIView>("ButtonSingle");
        Respond<GetBattleTargetsCommand>(new BattleTargets(BattleTargetsError.NONE));
        Assert.Equal([EvolutionMaterialKind.Ring, EvolutionMaterialKind.Ring], GetFirstArgumentOfEachCall<GetBattleTargetsCommand, BattleService>().Cast<EvolutionMaterialKind>());
    }

    /// <summary>
    /// An empty list and maintenance are reported with different texts, and in both cases the
    /// window must close, as it would have nothing to offer.
    /// </summary>
    [Theory]
    [InlineData(SelectEvolutionMaterialTypes.ErrorType.EMPTY_LIST, "選択可能な素材リストがありません。")]
    [InlineData(SelectEvolutionMaterialTypes.ErrorType.MAINTENANCE, "メンテナンス")]
    public void Material_list_closes_with_a_reason_if_no_materials_are_available(SelectEvolutionMaterialTypes.ErrorType error, string reason)
    {
        new SelectEvolutionMaterialTypeUIAction().Perform();
        Respond<GetEvolutionMaterialTypesCommand>(new SelectEvolutionMaterialTypes { Error = error });
        Assert.Contains(reason, Message);
        Assert.Null(GUIViewNGUI.GetFirstView<SelectEvolutionMaterialTypeUIView>());
    }

    /// <summary>
    /// Offers one material that the player's castle is sufficient for, at the normal rate, and one
    /// that needs the next level, with a higher rate. The first tile can be clicked and has no
    /// bonus mark; the second is locked and shows the mark.
    /// </summary>
    [Fact]
    public void Material_tile_shows_its_bonus_and_the_required_castle_level()
    {
        var level = Player.Instance!.Field.GetCastleLevel();
        new SelectEvolutionMaterialTypeUIAction().Perform();
        Respond<GetEvolutionMaterialTypesCommand>(new SelectEvolutionMaterialTypes
        {
            Results =
            [
                new() { Kind = EvolutionMaterialKind.Ring, ReleaseCastleLevel = level, Rate = 1, BonusSpriteName = "" },
                new() { Kind = EvolutionMaterialKind.Dish, ReleaseCastleLevel = level + 1, Rate = 1.5f, BonusSpriteName = "" },
            ],
        });
        var tiles = GUIViewNGUI.GetFirstView<SelectEvolutionMaterialTypeUIView>()!.RootObject!.GetComponentsInChildren<SelectEvolutionMaterialTypeItemComponent>();
        Assert.Equal([(true, false), (false, true)], tiles.Select(static tile =>
            (tile.SceneObject.GetComponentInChildren<VKUIButtonComponent>()!.IsEnabled, tile.SceneObject.FindInChildren("Bonus", includeInactive: true)!.ActiveSelf)));
        // Levels are stored from 0 but shown from 1. If the castle has the stored level 4, the
        // second material requires 5, and its label must say 6, which is level + 2.
        Assert.Contains(tiles[1].SceneObject.GetComponentsInChildren<Label>(), label => label.Text == "城レベル" + (level + 2));
    }

    /// <summary>Leaving a battle before the assault reopens the opponent list on top of the material list, which may still be loading.</summary>
    [Fact]
    public void Material_list_can_load_while_the_opponent_list_covers_it()
    {
        session.BattleTargetInfos = [new() { UserId = 77, Available = true }];
        SelectBattlePlayerUIAction.ReturnFromBattle();
        Step(0.5f);
        // The response arrives while the opponent list is on top. The tiles of the covered window
        // must be filled without an error message, and must be there once the window on top is
        // closed.
        Respond<GetEvolutionMaterialTypesCommand>(new SelectEvolutionMaterialTypes
        {
            Results = [new() { Kind = EvolutionMaterialKind.Ring, Rate = 1, BonusSpriteName = "" }],
        });
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is MessageBoxUIView);
        GUIStackableView.BackWindow();
        Step(0.5f);
        var tile = GUIViewNGUI.GetFirstView<SelectEvolutionMaterialTypeUIView>()!.RootObject!.GetComponentInChildren<SelectEvolutionMaterialTypeItemComponent>()!;
        Assert.Contains(tile.SceneObject.GetComponentsInChildren<Label>(), static label => label.Text == EvolutionMaterialTypeExtension.GetName(EvolutionMaterialKind.Ring));
    }

    /// <summary>After a battle of an event, the event's screen opens on top of the list of events, which may still be loading.</summary>
    [Fact]
    public void Event_list_can_load_while_another_window_covers_it()
    {
        var castle = Player.Instance!.Field.Castle!;
        castle.Field.OverwriteMapElement(castle, 3, castle.MapPosition, BuildingState.Normal, DateTime.UnixEpoch);
        new AttackMenuUIAction(AttackMenuUIView.Tab.Event).Perform();
        Step(0.1f);
        // Covers the list of events with another window before its data arrives.
        new SelectEvolutionMaterialTypeUIAction().Perform();
        Respond<GetStageIdListHasClearTimeRankingPrizeCommand>(new List<StageClearTimeRankingPrizeHeaderData>());
        GUIStackableView.BackWindow();
        Step(0.5f);
        var menu = GUIViewNGUI.GetFirstView<AttackMenuUIView>()!;
        var title = menu.Subview!.ItemInfos.First(static info => info.eventMaster != null).eventMaster!.Title;
        Assert.Contains(menu.RootObject!.GetComponentsInChildren<Label>(), label => label.Text == title);
        // The first page is already visible, so the loop starts at 1. Each click must move the
        // list by exactly one page, and on the last page the arrow must disappear.
        for (var page = 1; page < menu.Subview.ItemInfos.Count; page++)
        {
            Click<AttackMenuUIView>("RightArrowButton");
            Step(1);
            Assert.Equal(page, menu.Subview.LastUpdatedIndex);
        }
        Assert.False(menu.RootObject.FindInChildren("RightArrowButton", includeInactive: true)!.ActiveSelf);

        GUIStackableView.BackWindow();
        Step(1);
        // The list is cached now, so the first event must be in the middle before the next frame.
        new AttackMenuUIAction(AttackMenuUIView.Tab.Event).Perform();
        menu = GUIViewNGUI.GetFirstView<AttackMenuUIView>()!;
        // No Step comes before this check, so a list that is centred one frame late would fail.
        // The tolerance just allows for rounding.
        Assert.Equal(0, menu.RootObject!.GetComponentInChildren<VKUIDragPanelContentComponent>()!.Transform.Position.X, 0.001);
    }

    /// <summary>
    /// Leaves a stage from the battle screen, before the assault. The units that arrived in the
    /// meantime must be fetched with exactly one request, and the player returns to the choice of
    /// stages.
    /// </summary>
    [Fact]
    public void Leaving_a_stage_synchronizes_the_reinforcements_with_the_server()
    {
        Server.Responses[typeof(GetCampaignResourcesAndReinforceUnitsCommand)]
            = new CampaignResourcesAndReinfoerceUnits([], null, DateTime.UtcNow);
        session.RemainingCampaignResources = [];
        session.SingleStageInfo = new(AllStoryData.GetStageById(STAGE_ID), [], null, default);
        PrepareStage(STAGE_ID);
        Click<BattleScreenUIView>("StopBattleButton");
        WaitUntil(() => GUIView.CreatedViews.Any(static view => view is SelectStageUIView) && !Loader.IsLoading);
        Assert.Single(Server.ReceivedCommands.OfType<SyncReinforcementCommand>());
        Assert.True(session.IsBuildMode);
    }

    /// <summary>
    /// An older blocking request is still open when the stage is requested, and its response
    /// arrives first. The stage must wait for its own response; if it took the first one as its
    /// signal, it would continue without its resources.
    /// </summary>
    [Fact]
    public void Stage_starts_although_another_response_arrives_first()
    {
        session.AddFutureBlockingObservers(session.ExecuteServerService(new PingCommand()), static () => { });
        RequestStage();
        Respond<PingCommand>(true);
        Respond<GetCampaignResourcesAndReinforceUnitsCommand>(new CampaignResourcesAndReinfoerceUnits([], null, DateTime.UtcNow));
        WaitForBattleScreen();
    }

    /// <summary>
    /// Returns home while the setup of a stage still waits for the bonus campaign. When that
    /// response finally arrives, the abandoned setup must not go on and replace the player's town
    /// with the stage.
    /// </summary>
    [Fact]
    public void Late_stage_response_does_not_replace_the_home_base()
    {
        // Holds the setup at this request, after the resources of the stage have already arrived.
        Server.Responses.Remove(typeof(GetBonusCampaignInfoCommand));
        RequestStage();
        Respond<GetCampaignResourcesAndReinforceUnitsCommand>(new CampaignResourcesAndReinfoerceUnits([], null, DateTime.UtcNow));
        session.ReturnToBuildMode(false, null);
        WaitUntil(() => session.IsBuildMode && session.FieldComponent is { IsLoadingMapElements: false });
        Respond<GetBonusCampaignInfoCommand>(new BonusCampaignInfo(1, BonusCampaignType.MainStoryExp, FixedPoint.ONE, DateTime.MinValue, DateTime.MaxValue));
        WaitUntil(() => session.IsCreatedField && !Loader.IsLoading);
        Assert.Same(Player.Instance!.Field, session.Field);
        Assert.Null(session.Field!.BattlePlayer);
        Assert.Null(GUIViewNGUI.GetFirstView<BattleScreenUIView>());
    }

    /// <summary>
    /// Combines a first attempt and a retry with a server that is either open or about to close. In
    /// all four cases a message appears, and the player's own town must be completely loaded
    /// afterwards.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void Stage_refused_by_the_server_leads_back_home(bool isAnotherTry, bool isServerClosing)
    {
        Server.Responses[typeof(GetCampaignResourcesAndReinforceUnitsCommand)] = new CampaignResourcesAndReinfoerceUnits([], null, DateTime.UtcNow);
        session.RemainingCampaignResources = [];
        session.SingleStageInfo = new(AllStoryData.GetStageById(STAGE_ID), [], null, default);
        if (isAnotherTry)
        {
            PrepareStage(STAGE_ID);
            // PrepareStage ends before the assault, but a retry comes from a battle, so the mode
            // is set here without fighting one.
            session.currentMode = GameMode.BATTLE;
        }
        // Replaces the answer that the preparation needed, so that from here on the server refuses
        // the stage.
        Server.Responses[typeof(GetCampaignResourcesAndReinforceUnitsCommand)] = new VokCommonException();
        session.IsMaintenanceCountdown = isServerClosing;
        session.TargetUser = session.ReturnSingleStageId = STAGE_ID;
        if (isAnotherTry)
            session.RetryStage();
        else
            session.SetupBattle(BattleMode.Single, false);
        // A story can come before the stage and would hold back the message, so it is skipped
        // while waiting.
        WaitAndSkipStory(static () => GUIView.CreatedViews.Any(static view => view is MessageBoxUIView));
        Click<MessageBoxUIView>("OkButton");
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true, BattleMode: null } && !Loader.IsLoading);
        Assert.Same(Player.Instance!.Field, session.Field);
    }

    /// <summary>
    /// Retreats right after the first intermediate report and tries again. A report that the old
    /// battle had still planned must not be sent during the new one, so the number of reports stays
    /// at 1 until the second assault and then rises to 2.
    /// </summary>
    [Fact]
    public void Retry_after_a_quick_retreat_reports_only_the_new_battle()
    {
        Server.Responses[typeof(GetCampaignResourcesAndReinforceUnitsCommand)] = new CampaignResourcesAndReinfoerceUnits([], null, DateTime.UtcNow);
        session.RemainingCampaignResources = [];
        session.SingleStageInfo = new(AllStoryData.GetStageById(STAGE_ID), [], null, default);
        PrepareStage(STAGE_ID);
        var battle = Assault();
        WaitUntil(() => CountReports() == 1);
        battle.BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        Respond<ReportCampaignResultCommand>(new ReportCampaignResult(Player.Instance!.Resources.Clone(), []));

        session.RetryStage();
        WaitForBattleScreen();
        Assert.Equal(1, CountReports());
        Assault();
        Step(0.1f);
        Assert.Equal(2, CountReports());

        int CountReports() => Server.ReceivedCommands.OfType<MidstreamReportCampaignResultCommand>().Count();
    }

    /// <summary>
    /// The replay has its own seed and start time. Both must be taken over by the session, because
    /// the recorded inputs give the same battle only under the same conditions.
    /// </summary>
    [Fact]
    public void Replay_from_the_server_uses_its_seed_and_start_time()
    {
        var replay = new Replay(new EventRecorder(), 0, 5, searchTime);
        replay.SetPlayers(session.ClonePlayer(Player.Instance!), session.ClonePlayer(Player.Instance!));
        session.PlayReplay(5, BattleMode.Multi, null);
        Respond<GetReplayCommand>(new ReplayData { Replay = replay });
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        Assert.Equal((5, searchTime), (session.RngSeed, session.BattleStartTime));
    }

    /// <summary>
    /// The defender's cannon is being upgraded when the battle is recorded. An ordinary replay
    /// shows it in that state, while a tournament replay must treat it as finished.
    /// </summary>
    [Theory]
    [InlineData(BattleKind.NORMAL, BuildingState.Upgrading)]
    [InlineData(BattleKind.TOURNAMENT, BuildingState.Normal)]
    public void Towers_being_upgraded_count_as_finished_only_in_tournament_replays(BattleKind kind, BuildingState state)
    {
        var defender = session.ClonePlayer(Player.Instance!);
        var tower = defender.Field.GetAnyMapElement<Cannon>()!;
        tower.StartUpgrade();
        var replay = new Replay(new EventRecorder(), 0, 5, TimeService.UtcNow);
        replay.SetPlayers(session.ClonePlayer(Player.Instance!), defender);
        // The entry has the same id as the replay below, and the current versions of the master
        // data and the build.
        AttackHistoryCache.Instance.Elements.Add(new()
        {
            Kind = kind, ReplayId = 5, ReplayVersion = Masters.VERSION, BuildVersionAndroid = ApplicationUtils.GetBuildNumber(),
        });
        new AttackHistoryUIAction().Perform();
        Step(1);
        Scene.Find("ReplayButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Respond<GetReplayCommand>(new ReplayData { Replay = replay });
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        // Looks the tower up by its position in the field that is being played, since the object
        // above belongs to the recorded defender.
        Assert.Equal(state, session.Field!.GetMapElement(tower.MapPosition)!.GetBuildingState());
    }

    /// <summary>
    /// Opens the ranking of a side stage from a card, and plays the replay of the best player. The
    /// return home must restore both windows, the ranking and the details of the card it was opened
    /// from.
    /// </summary>
    [Fact]
    public void Replay_from_a_side_story_ranking_returns_to_ranking_and_card_details()
    {
        const int SIDE_STAGE = 10011;
        var (player, version) = (Player.Instance!, ApplicationUtils.GetBuildNumber());
        session.RemainingCampaignResources = [];
        var best = new StageClearTimeRankingUserData(1, player.Cards[0].Type.Id, 7, "友", 50, 5, Masters.VERSION, version, version);
        Server.Responses[typeof(GetStageIdListHasClearTimeRankingPrizeCommand)] = new List<StageClearTimeRankingPrizeHeaderData>();
        Server.Responses[typeof(GetStageClearTimeRankingDataCommand)] = new StageClearTimeRankingData(SIDE_STAGE, [best], null, -1);
        StageClearTimeRankingUIAction.CreateAndPerform(new(AllStoryData.GetStageById(SIDE_STAGE), [], player.Cards[0], default), null);
        Step(1);
        Scene.Find("ReplayButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        var replay = new Replay(new EventRecorder(), 0, 5, searchTime);
        // The defender of a stage is no user, so he is loaded from the stage's data.
        replay.SetPlayers(session.ClonePlayer(player), session.LoadStagePlayer(SIDE_STAGE));
        Respond<GetReplayCommand>(new ReplayData { Replay = replay });
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        session.ReturnToBuildMode(false, null);
        WaitUntil(() => session.IsBuildMode && GUIView.CreatedViews.Any(static view => view is StageClearTimeRankingUIView));
        Assert.Contains(GUIView.CreatedViews, static view => view is CardDetailsUIView);
    }

    /// <summary>
    /// Three minutes before or after the end of the shield, the client decides by its own date.
    /// Within one minute it asks the server, whose answer takes precedence: at -1 the shield counts
    /// although its date has passed, and at 1 it doesn't count although its date is still ahead.
    /// </summary>
    [Theory]
    [InlineData(-3, false, false)]
    [InlineData(3, false, true)]
    [InlineData(-1, true, true)]
    [InlineData(1, true, false)]
    public void Shield_status_is_requested_only_close_to_its_end(int minutes, bool isRequested, bool isShielded)
    {
        session.ShieldEndDate = TimeService.UtcNow.AddMinutes(minutes);
        // Null means that neither callback has run yet, which is how the test recognizes that the
        // client is waiting for the server.
        bool? result = null;
        session.TryCheckBattleShield(() => result = true, () => result = false);
        Assert.Equal(isRequested, result == null);
        if (isRequested)
            Respond<CheckShieldCommand>(new ShieldStatus { IsShielded = isShielded, ShieldEndDate = searchTime });
        Assert.Equal(isShielded, result);
    }

    /// <summary>Opens a stage, and waits until the game has requested the stage's resources from the server.</summary>
    private void RequestStage()
    {
        session.SingleStageInfo = new(AllStoryData.GetStageById(STAGE_ID), [], null, default);
        session.TargetUser = session.ReturnSingleStageId = STAGE_ID;
        session.SetupBattle(BattleMode.Single, false);
        // The story before the stage may open at any time during the wait, so each check tries to
        // skip it. While no story is open, the view is null and nothing is skipped.
        WaitUntil(() =>
        {
            GUIViewNGUI.GetFirstView<StoryUtageUIView>()?.ScenarioPlayer.Skip();
            return Server.PendingRequests.Exists(static request => request.Command is GetCampaignResourcesAndReinforceUnitsCommand);
        });
    }

    /// <summary>
    /// Sets up a battle against a copy of the player, as if the server had just supplied it, and
    /// returns at the battle screen, before the assault. The copy keeps changes to the opponent's
    /// base away from the player's own.
    /// </summary>
    private void PrepareBattle(BattleMode mode = BattleMode.Multi, List<Pair<Card, int>>? reinforcements = null, BattleMedalReward[]? medals = null)
    {
        var opponent = session.ClonePlayer(Player.Instance!);
        session.SetBattleData(new BattleTargetDetails(opponent, 5, DateTime.UtcNow, searchTime, reinforcements, medals, null));
        session.SetupBattle(mode, false);
        WaitForBattleScreen();
    }

    /// <summary>
    /// Combines PrepareBattle and Assault for tests that need a battle already in progress, and
    /// returns that battle.
    /// </summary>
    private BattlePlayer Attack(BattleMode mode = BattleMode.Multi, List<Pair<Card, int>>? reinforcements = null, BattleMedalReward[]? medals = null)
    {
        PrepareBattle(mode, reinforcements, medals);
        return Assault();
    }

    /// <summary>
    /// Starts the assault; the battle screen must already be open. The headquarters are placed
    /// first, and the method returns only when the game time is above 0, so that callers can end
    /// the battle or compare times at once.
    /// </summary>
    private BattlePlayer Assault()
    {
        var battle = session.Field!.BattlePlayer!;
        PlaceHeadquarters(battle);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => battle.Scheduler.GameTime > 0);
        return battle;
    }
}
