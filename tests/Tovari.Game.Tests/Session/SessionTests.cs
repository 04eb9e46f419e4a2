/*
 * Drives a session through life at the base, battles, replays, saving and loading, and errors that
 * force a restart. Battle tests begin with Begin, which sets up a stage, places the headquarters
 * and summons the team; Fight runs such a battle to its end and LeaveResult brings the session
 * home. Watch and FightWithoutWindow play a battle at changing speeds or without the session, and
 * StateChecksum makes their ends comparable. Tests of the record save through the session or
 * World.Quit and read the result back with LoadUser.
 */
namespace Tovari;

/// <summary>A whole session on the game's own content, without a window.</summary>
[Collection("Clock")]
public sealed class SessionTests : SessionStage
{
    [Fact]
    public void A_newcomer_comes_to_his_own_base()
    {
        Assert.Same(session, GameLogicComponent.Instance);
        Assert.Equal((GameMode.BUILD, true, true), (session.currentMode, session.IsCreatedField, session.IsInitialized));
        Assert.Same(Player.Instance!.Field, session.Field);
        Assert.NotNull(session.Field!.Castle);
        Assert.False(Loader.IsLoading);
        Assert.DoesNotContain(GUIView.CreatedViews, view => view is SummaryUIView);
    }

    [Fact]
    public void Whoever_left_the_tutorial_early_is_led_home_through_the_rest_of_it()
    {
        var player = Player.Instance!;
        player.TutorialData.CurrentStep = default;
        // The flag is cleared so that the wait below ends with a newly built interface and not
        // with the earlier one.
        session.IsFinishedBuildMainUI = false;
        session.StartNormalGame();
        WaitUntil(() => session.IsFinishedBuildMainUI && !Loader.IsLoading);
        Assert.Equal((TutorialStep.END, false), (player.TutorialData.CurrentStep, session.IsShielded));
        Assert.Same(player.Field, session.Field);
        Assert.Null(Scene.Find("TutorialSceneController"));
    }

    [Fact]
    public void Commands_run_under_their_own_time_and_only_at_home_if_so_wanted()
    {
        var command = new Note();
        session.ExecutePlayerCommandIfAllowed(command);
        // Note never sets CommandTime itself. The session does so and has TimeService show the
        // same time while Execute runs.
        Assert.Equal((1, command.CommandTime), (command.Runs, command.TimeOfRules));

        (session.NeedFixedTime, session.BattleStartTime) = (true, new DateTime(2020, 1, 2, 3, 4, 5, DateTimeKind.Utc));
        session.ExecutePlayerCommand(command, localOnly: false);
        // With NeedFixedTime set, the start of the battle replaces the command's own time.
        Assert.Equal(session.BattleStartTime, command.TimeOfRules);

        session.currentMode = GameMode.VISITOR;
        session.ExecutePlayerCommandIfAllowed(command);
        // In visitor mode the command is dropped without an exception, so the count stays at the
        // two runs from above.
        Assert.Equal(2, command.Runs);
    }

    [Fact]
    public void A_refused_change_is_told_to_the_player_and_stops_whoever_asked()
    {
        // The message goes two ways: the exception reaches the caller at once, and the message box
        // is there after the next step.
        Assert.Throws<VokCommonException>(() => session.ExecutePlayerCommandIfAllowed(new Note { Refusal = "倉庫がいっぱいです" }));
        Step(0.1f);
        Assert.Contains(GUIView.CreatedViews, view => view is MessageBoxUIView);
    }

    [Fact]
    public void Without_the_base_of_its_stage_no_battle_begins()
    {
        var source = FileUtils.TextAssetSource;
        // Every text asset is now missing, the base of the stage included.
        FileUtils.TextAssetSource = static path => throw new FileNotFoundException(path);
        session.TargetUser = session.ReturnSingleStageId = 101;
        session.SetupBattle(BattleMode.Single, false);
        // The source is restored before time goes on, so only reads made within SetupBattle itself
        // fail.
        FileUtils.TextAssetSource = source;
        Step(1);
        Assert.Equal((GameMode.BUILD, null), (session.currentMode, session.BattleMode));
        Assert.Contains(GUIView.CreatedViews, view => view is MessageBoxUIView);
    }

    [Fact]
    public void A_won_stage_pays_its_medals_once_and_lasts()
    {
        var player = Player.Instance!;
        // Each battle has another seed: only a strong army wins all of them.
        player.SelectedTeam.CardList.ForEach(static card => card.SetExpForce(card.GetNeedExpByLevel(card.CurrentMaxLevel)));
        var gems = player.Resources.Gems!.Amount;
        // Only the medals that pay gems are added up, since gems are what is compared below.
        var reward = StoryMedalReward.GetList(101).Where(medal => medal.RewardType == MedalRewardType.Gem).Sum(medal => medal.Value);
        Assert.True(reward > 0);
        for (var i = 0; i < 2; i++)
        {
            Fight(101);
            // The expected sum contains the medal reward once in both rounds, so a second payment
            // would show in round two. ForTime is worked out anew each time, because a better
            // clear time may have earned more.
            Assert.Equal((BattleResult.MAX_STARS, gems + reward + ForTime()), (player.StageResults.GetResult(101).stars, player.Resources.Gems.Amount));
        }
        // The test never saves by itself; the session must have written the record in the course
        // of the battles.
        var saved = session.LoadUser();
        Assert.Equal((BattleResult.MAX_STARS, gems + reward + ForTime()), (saved.StageResults.GetResult(101).stars, saved.Resources.Gems!.Amount));

        // A faster battle earns what the one before it missed.
        int ForTime() => ClearTimeReward.GetList(101).Where(time => time.IsEarned(player.StageResults.GetResult(101).clearTime!.Value)).Sum(time => time.Reward.Value);
    }

    [Fact]
    public void A_record_that_cannot_be_read_is_kept_beside_the_new_one()
    {
        session.SaveUser(Player.Instance!);
        // A single save fills just one of the possible names, and Assert.Single returns it.
        var filename = Assert.Single(GameLogicComponent.userFilenames, static filename => FileUtils.Exists(filename));
        File.WriteAllText(FileUtils.GetFullFilename(filename), "torn");
        Assert.Equal(TutorialStep.END, session.LoadUser().TutorialData.CurrentStep);
        // The damaged file is moved aside under the suffix .unreadable, so its old name is free
        // again.
        Assert.Equal((false, true), (FileUtils.Exists(filename), FileUtils.Exists(filename + ".unreadable")));
    }

    [Fact]
    public void An_older_record_counts_when_the_newer_ones_cannot_be_read()
    {
        Player.Instance!.Name = "三つ前";
        session.SaveUser(Player.Instance);
        // Whole files, but no records.
        FileUtils.SaveLatestFile(GameLogicComponent.userFilenames, [1, 2, 3]);
        FileUtils.SaveLatestFile(GameLogicComponent.userFilenames, [1, 2, 3]);
        // Two newer files have to be passed over, so looking back by only one would not find this
        // name.
        Assert.Equal("三つ前", session.LoadUser().Name);
    }

    [Fact]
    public void What_a_full_disk_refused_is_saved_before_the_game_starts_over()
    {
        // A directory that bears the name of the .new file keeps a file from being written there.
        // Each possible record name gets one, so no save can slip through.
        var obstacles = GameLogicComponent.userFilenames.Select(static filename => FileUtils.GetFullFilename(filename + ".new")).ToList();
        obstacles.ForEach(static path => Directory.CreateDirectory(path));
        Player.Instance!.Name = "満杯";
        session.ForceSaveAll();
        Step(1);
        // This answer tries the save again. It still fails, so the session stays alive and asks
        // once more.
        AnswerRestartDialog();
        Assert.Equal((true, true), (session.Exists(), session.IsVisibledRestartDialog));

        obstacles.ForEach(Directory.Delete);
        // With the obstacles gone the same answer saves the record, and only then does the session
        // end.
        AnswerRestartDialog();
        Assert.False(session.Exists());
        Assert.Equal("満杯", session.LoadUser().Name);
    }

    [Fact]
    public void A_record_that_cannot_be_written_down_is_told_like_a_full_disk()
    {
        // A record without settings cannot be turned into bytes, so the save fails before the disk
        // matters.
        Player.Instance!.Settings = null!;
        session.ForceSaveAll();
        Step(1);
        Assert.True(session.IsVisibledRestartDialog);
        // Trying again would never help.
        AnswerRestartDialog();
        Assert.False(session.Exists());
    }

    [Fact]
    public void Spells_and_the_memory_of_cards_and_stories_outlast_the_game()
    {
        const int LostCard = 4000101;
        const int SeenStage = 7;
        const int NewStage = 8;
        var player = Player.Instance!;
        player.GotCardTypeIdList.Add(LostCard);
        player.OpenedSideStageIdList.Add(SeenStage);
        // The id differs from SeenStage, so that a mix-up of the two side stage lists would be
        // noticed.
        player.NotPlaySideStageIdList = [NewStage];
        player.NotPlaySingleStageId = NewStage;
        var laboratory = (MagicLaboratory)MapElement.InstantiateFromMaster(
            player.Field, MapElement.GetId(MapType.MagicLaboratory, 4, 0), player.Field.Castle!.MapPosition, true, true, false, false)!;
        // One finished spell and the two put into production below make the expected pair: 1
        // completed of 3 in all.
        laboratory.GetSpellBy(SpellLogicType.Heal)!.AddNum();
        laboratory.TimedMagicProducer.AddProduceMagic(SpellLogicType.Heal);
        laboratory.TimedMagicProducer.AddProduceMagic(SpellLogicType.Heal);
        session.SaveUser(player);

        var saved = session.LoadUser();
        Assert.Contains(LostCard, saved.GotCardTypeIdList);
        Assert.Equal([SeenStage], saved.OpenedSideStageIdList);
        Assert.Equal([NewStage], saved.NotPlaySideStageIdList);
        Assert.Equal(NewStage, saved.NotPlaySingleStageId);
        var kept = (MagicLaboratory)saved.Field.GetBuildingByType(MapType.MagicLaboratory)!;
        Assert.Equal((1, 3), (kept.CompletedSpellNum, kept.SpellNum));
        // What is due is made as soon as somebody looks.
        using (new TestClock(DateTime.UtcNow + kept.TimedMagicProducer.Current!.SpellType.CreateTime * 1.5))
            kept.Synchronize();
        // After one and a half creation times the first of the two spells is finished and the
        // second is half done. The completed number rises from 1 to 2, while the total stays 3.
        Assert.Equal((2, 3), (kept.CompletedSpellNum, kept.SpellNum));
    }

    [Fact]
    public void An_error_ends_the_session_and_shows_only_its_first_message()
    {
        var cleanups = 0;
        session.ReStartGameObservers += () => cleanups++;
        session.ShowRestartDialog("情報", "一つ目", native: false, isMaint: false);
        // The second call comes while the first dialog is pending. It must neither run the
        // observers again nor open another box.
        session.ShowRestartDialog("情報", "二つ目", native: false, isMaint: false);
        Step(1);
        Assert.Equal((1, false, true), (cleanups, session.IsInitialized, session.IsVisibledRestartDialog));
        Assert.Null(session.FieldObject);
        Assert.IsType<MessageBoxUIView>(Assert.Single(GUIView.CreatedViews));
    }

    [Fact]
    public void An_error_is_told_although_others_fail_on_the_way()
    {
        var cleanups = 0;
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        // Closing the settings window is part of ending the session, so this failure strikes on
        // the way to the message.
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.CloseObservers += static () => throw new InvalidOperationException();
        session.ReStartGameObservers += static () => throw new InvalidOperationException();
        // If all observers were invoked as one delegate, the one before would throw and this one
        // would never run. The count shows that each gets its turn.
        session.ReStartGameObservers += () => cleanups++;
        session.ShowRestartDialog("情報", "一つ目", native: false, isMaint: false);
        Step(1);
        Assert.Equal((1, false, true), (cleanups, session.IsInitialized, session.IsVisibledRestartDialog));
        Assert.IsType<MessageBoxUIView>(Assert.Single(GUIView.CreatedViews));
    }

    [Fact]
    public void A_closed_server_says_why_and_shows_the_way_to_its_site()
    {
        session.ShowRestartDialog("メンテナンス", "正午まで閉じています", native: false, isMaint: true);
        Step(1);
        // In maintenance the message appears in a label of its own, which is found by its name in
        // the scene.
        Assert.Equal("正午まで閉じています", Scene.Find("MaintText")!.GetComponent<Label>()!.Text);
        Assert.NotNull(Scene.Find("MaintButtonController"));
    }

    [Fact]
    public void A_fought_battle_goes_the_same_way_again()
    {
        var fought = Fight(101);
        var ends = 0;
        session.PlayReplay(session.AttackHistories[0].ReplayId, BattleMode.Multi, () => ends++);
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        Assert.Contains(GUIView.CreatedViews, view => view is ReplayMainUIView);
        // The battle is kept in a variable, since session.Field is another field by the time the
        // checksum is taken.
        var replayed = session.Field!.BattlePlayer!;
        // The last frame is left to the session, which then leads home.
        while (replayed.Scheduler.GameTime < replayed.EventRecorder.FinalGameTime - 1)
            replayed.LogicUpdate();
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Equal((fought, 1), (Battles.StateChecksum.Of(replayed), ends));
    }

    [Fact]
    public void At_any_speed_the_window_shows_the_battle_that_is_fought_without_it()
    {
        // The same battle is played three times: live at changing speeds, from its replay without
        // a window, and from the replay at changing speeds. All three checksums must agree.
        var seen = Watch(Begin(101));
        LeaveResult();
        // The replay is loaded through a new BattleLog, so the inputs are those that the session
        // has recorded.
        var alone = FightWithoutWindow(new BattleLog(session).Load(session.AttackHistories[0].ReplayId)!.Replay!);
        session.PlayReplay(session.AttackHistories[0].ReplayId, BattleMode.Multi, null);
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        Assert.Equal((alone, alone), (seen, Watch(session.Field!.BattlePlayer!)));
    }

    [Fact]
    public void Whoever_closes_the_game_in_a_battle_finds_what_he_had_won()
    {
        var player = Player.Instance!;
        var battle = Begin(101);
        // The battle is stopped at its first star, so that there is something to lose while it is
        // still going on.
        while (battle.BattleResult.CurrentStars == 0)
            battle.LogicUpdate();
        // Both amounts are read before Quit, when neither the loot nor the team's cost has been
        // booked.
        var (gold, wheat) = (player.Resources.Gold!.Amount, player.Resources.Wheat!.Amount);
        var fought = session.AttackHistories.Count;
        World.Quit();
        // A new BattleLog is asked, so the additional summary has to come from storage.
        Assert.Equal(fought + 1, new BattleLog(session).Summaries.Count);
        var found = session.LoadUser();
        Assert.Equal(battle.BattleResult.CurrentStars, found.StageResults.GetResult(101).stars);
        Assert.Equal(gold + battle.BattleStatus.GetStolenResourceByType(ResourceType.Gold).Amount, found.Resources.Gold!.Amount);
        // Wheat gains the loot like gold but also pays for the team, whose cost is taken only when
        // the battle is closed.
        Assert.Equal(
            wheat + battle.BattleStatus.GetStolenResourceByType(ResourceType.Wheat).Amount - battle.Team.TotalCost(player), found.Resources.Wheat!.Amount);
    }

    [Fact]
    public void Settings_are_kept_by_whoever_closes_the_game_over_them()
    {
        var before = Player.Instance!.Settings.BuildModeUnit;
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.OnBuildModeUnitClicked();
        // The window is still open here, so Quit itself has to bring the changed setting into the
        // record.
        World.Quit();
        Assert.Equal(!before, session.LoadUser().Settings.BuildModeUnit);
    }

    [Fact]
    public void The_record_is_written_at_the_end_whatever_fails_before()
    {
        // Two failures are planted in what Quit passes through: one when the battle ends, one when
        // the settings window closes.
        Begin(101).BattleStatus.PriorityBattleEndObservers += static _ => throw new InvalidOperationException();
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.CloseObservers += static () => throw new InvalidOperationException();
        Player.Instance!.Name = "最後";
        World.Quit();
        Assert.Equal("最後", session.LoadUser().Name);
    }

    [Fact]
    public void A_battle_against_others_goes_on_while_the_machine_sleeps()
    {
        session.SetBattleData(session.LoadStagePlayer(101), 1, TimeService.UtcNow);
        session.SetupBattle(BattleMode.Multi, false);
        WaitUntil(() => GUIViewNGUI.GetFirstView<BattleScreenUIView>() != null && !Loader.IsLoading);
        Step(0.1f);
        var screen = GUIViewNGUI.GetFirstView<BattleScreenUIView>()!;
        var battle = session.Field!.BattlePlayer!;
        PlaceHeadquarters(battle);
        var remaining = screen.RemainingSeconds;
        session.ResumeAfter(TimeSpan.FromSeconds(30));
        Step(0.05f);
        // Thirty seconds of sleep are taken off the countdown, while the battle has not moved by a
        // single frame.
        Assert.Equal((remaining - 30, 0), (screen.RemainingSeconds, battle.Scheduler.GameTime));

        // This sleep uses up the rest of the countdown and reaches 60 seconds into the battle.
        // GameTime counts frames, so the wait is for 60 * FIXED_FPS of them, or for an earlier
        // end.
        session.ResumeAfter(TimeSpan.FromSeconds(screen.RemainingSeconds + 60));
        WaitUntil(() => battle.Scheduler.GameTime >= 60 * Scheduler.FIXED_FPS || battle.BattleStatus.IsBattleOver);
        Assert.Equal(GameMode.BATTLE, session.currentMode);

        var restarts = 0;
        session.ReStartGameObservers += () => restarts++;
        session.ResumeAfter(TimeSpan.FromSeconds(BattleStatus.MATCH_TIME_SECONDS));
        // Both values are read after the last sleep: if the battle is over by then the game
        // restarts once, otherwise not at all.
        Assert.Equal(battle.BattleStatus.IsBattleOver ? 1 : 0, restarts);
    }

    [Fact]
    public void Who_guards_a_barrack_shows_until_the_battle_begins()
    {
        session.SetBattleData(session.LoadStagePlayer(205), 1, TimeService.UtcNow);
        session.SetupBattle(BattleMode.Multi, false);
        WaitUntil(() => GUIViewNGUI.GetFirstView<BattleScreenUIView>() != null && !Loader.IsLoading);
        var field = session.FieldComponent!;
        // The component is fetched once and asked again after the assault, so both answers concern
        // the same barrack.
        var barrack = (BarrackComponent)field.GetMapElementComponent(field.Field.GetFirstBuildingByType(MapType.Barrack)!)!;
        Assert.True(barrack.IsHoverButtonPerformed());

        PlaceHeadquarters(session.Field!.BattlePlayer!);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading);
        Assert.False(barrack.IsHoverButtonPerformed());
    }

    [Fact]
    public void A_battle_of_the_tutorial_waits_for_the_player()
    {
        var source = FileUtils.TextAssetSource;
        // Whatever file is asked for, the base of stage 101 is returned. The former source is
        // called through the local variable, so the replacement does not call itself.
        FileUtils.TextAssetSource = _ => source(AllStoryData.StageIdToFilename(101));
        session.ForceStartGame(1, battle: true, null);
        WaitUntil(() => session.Field?.BattlePlayer != null && !Loader.IsLoading);
        FileUtils.TextAssetSource = source;
        // An infinite scheduler sets no limit to the preparation, so the mode stays PREBATTLE
        // until the player acts.
        Assert.Equal((GameMode.PREBATTLE, true), (session.currentMode, session.Field!.BattlePlayer!.Scheduler.IsInfinity));
    }

    [Fact]
    public void The_result_of_a_lost_battle_asks_for_a_tap_by_itself()
    {
        Begin(101).BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        var result = GUIView.CreatedViews.OfType<BattleResultUIView>().Single().RootObject!.GetComponentInChildren<BattleResultComponent>()!;
        // Nothing is tapped or clicked in this test, so the label must become visible by the
        // passing of time alone.
        WaitUntil(() => result.continueLabel!.SceneObject.ActiveInHierarchy);
    }

    [Fact]
    public void A_battle_that_was_left_opens_no_result()
    {
        Begin(101).BattleStatus.EndBattle(BattleResult.BattleEndCauseType.FULL_BROKEN);
        // The session is sent home in the same moment, before the delayed result window could
        // open.
        session.ReturnToBuildMode(false, null);
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        // The wait is one second longer than the delay of the result window; a shorter one would
        // prove nothing.
        Step(BattleScreenUIView.WAIT_SECONDS_FOR_BATTLE_END + 1);
        Assert.DoesNotContain(GUIView.CreatedViews, view => view is BattleResultUIView);
    }

    [Fact]
    public void The_first_win_leads_to_the_next_stage()
    {
        var results = Player.Instance!.StageResults;
        Fight(101);
        // A battle may also be lost, and then the session stays with stage 101.
        Assert.Equal(results.IsStageCleared(101) ? 102 : 101, session.ReturnSingleStageId);
        // The entry makes sure that the stage counts as won before the second fight, however the
        // first one went.
        results.Overwrite(101, new(3, null));
        Fight(101);
        Assert.Equal(101, session.ReturnSingleStageId);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_damaged_or_missing_battle_is_not_played(bool isDamaged)
    {
        const long REPLAY_ID = 3;
        var filename = BattleLog.GetFilename(REPLAY_ID);
        // A file left under this name would turn the missing battle into an existing one.
        FileUtils.DeleteFiles([filename]);
        if (isDamaged)
        {
            FileUtils.SaveWithMD5(filename, new MemoryStream([1, 2, 3]));
            // The file was written whole, together with its checksum. Changing its last byte makes
            // the two disagree, and the stream is closed at the end of this block, before the
            // replay is read.
            using var file = File.OpenWrite(FileUtils.GetFullFilename(filename));
            file.Seek(-1, SeekOrigin.End);
            file.WriteByte(0);
        }
        var former = LogService.Logger;
        LogService.Logger = System.Reflection.DispatchProxy.Create<ILogger, Complaints>();
        // The object made by DispatchProxy is both an ILogger and a Complaints, so the cast gives
        // access to its count.
        var complaints = (Complaints)LogService.Logger;
        session.PlayReplay(REPLAY_ID, BattleMode.Multi, null);
        // The logger is put back at once, so only complaints made during PlayReplay are counted.
        LogService.Logger = former;
        Step(1);
        // A damaged file is worth one complaint in the log, a missing one none. The player gets a
        // message in both cases.
        Assert.Equal(isDamaged ? 1 : 0, complaints.Count);
        Assert.Equal(GameMode.BUILD, session.currentMode);
        Assert.Contains(GUIView.CreatedViews, view => view is MessageBoxUIView);
    }

    private void AnswerRestartDialog()
    {
        GUIViewNGUI.GetFirstView<MessageBoxUIView>()!.RootObject!.FindInChildren("OkButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Step(1);
    }

    /// <summary>Fights at once, and comes home.</summary>
    /// <returns>The checksum of the battle's end.</returns>
    private ulong Fight(int stageId)
    {
        var battle = Begin(stageId);
        while (!battle.BattleStatus.IsBattleOver)
            battle.LogicUpdate();
        // The checksum is taken before the session goes home and leaves the battle behind.
        var checksum = Battles.StateChecksum.Of(battle);
        LeaveResult();
        return checksum;
    }

    private void LeaveResult()
    {
        // The session is led home only after the result window has opened, as it would be in play.
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        session.TryEndBattleInternal(null, isCreateField: true);
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Same(Player.Instance!.Field, session.Field);
    }

    /// <summary>Lets the session play the battle, now fast, now slowly, now not at all.</summary>
    private ulong Watch(BattlePlayer battle)
    {
        // These are raw fixed-point values; 0 makes the battle stand still.
        var speeds = new[] { 1024, 256, 1024, 0, 512, 1024, 128 };
        var last = battle.EventRecorder.FinalGameTime;
        for (var i = 0; !battle.BattleStatus.IsBattleOver && battle.Scheduler.GameTime <= last; i++)
        {
            // The speed changes every 20 steps of 0.05 seconds, that is once a second. At i = 60
            // the index is 60 / 20 % 7 = 3, which is the pause; after 140 steps the list starts
            // over.
            if (i % 20 == 0)
                ReplayMainUIAction.ChangeLogicSpeed(FixedPoint.CreateFromRaw(speeds[i / 20 % speeds.Length]), session, stopEffects: true);
            Step(0.05f);
        }
        return Battles.StateChecksum.Of(battle);
    }

    private static ulong FightWithoutWindow(Replay replay)
    {
        var (attacker, defender, inputs) = (replay.AttackingPlayer!, replay.AttackedPlayer!, replay.EventRecorder!);
        attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
        defender.Field.InitializeCommonContext(defender, true, defender.MapElementMasterType);
        // The recorded seed is used here and for the BattlePlayer below, since other random
        // numbers would lead to another end.
        RandomUtils.SetSeed(replay.VerInfo.rngSeed);
        var scheduler = new Scheduler();
        // The recorded inputs are bound to the field and the scheduler before the battle is built
        // upon them.
        inputs.SetBattleContext(defender.Field, scheduler);
        var battle = new BattlePlayer(
            scheduler, inputs, defender.Field, attacker, attacker.SelectedTeam, replay.VerInfo.rngSeed, BattleMode.Single, null, replay.StartTime);
        defender.Field.InitializeBattleContext(battle);
        defender.Field.CalculateLootableResources(true, attacker);
        battle.BattleStatus.StartBattle();
        // The loop also ends when the scheduler is over, so a battle that is never decided cannot
        // hang the test.
        while (!battle.BattleStatus.IsBattleOver && !scheduler.IsOver)
            battle.LogicUpdate();
        return Battles.StateChecksum.Of(battle);
    }

    /// <summary>Places the headquarters and sends everybody at once.</summary>
    private BattlePlayer Begin(int stageId)
    {
        session.TargetUser = session.ReturnSingleStageId = stageId;
        session.SetupBattle(BattleMode.Single, false);
        // Preparation has begun once the screen exists. The headquarters must be placed in this
        // phase, before StartAssault.
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleScreenUIView));
        var screen = GUIView.CreatedViews.OfType<BattleScreenUIView>().Single();
        // The session must have left the player's own field, or the battle would be fought on it.
        Assert.NotSame(Player.Instance!.Field, session.Field);
        var battle = session.Field!.BattlePlayer!;
        var (field, castle) = (battle.Field, battle.Field.Castle!);
        var camp = PlaceHeadquarters(battle);
        screen.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading);
        foreach (var card in battle.Team.CardList)
        {
            // A new cell is sought for each card, starting from the camp and accepting only cells
            // that are on the map and placeable.
            var cell = field.FindEmptySpace(1, 1, camp, (_, _, x, y) => field.Map.IsOnMap(x, y) && field.IsPlaceable(x, y));
            // The summons enter as a replay step stamped with the current GameTime, so a replay
            // can repeat them at the same frame.
            session.SendAddReplayStep(new SummonEvent(card.Id, field.Map.GetFixedPointPositionFromMapPosition(cell), castle.Position, false, battle.Scheduler.GameTime));
        }
        return battle;
    }

    /// <summary>A logger that counts what went wrong.</summary>
    public class Complaints : System.Reflection.DispatchProxy
    {
        public int Count { get; private set; }

        protected override object? Invoke(System.Reflection.MethodInfo? operation, object?[]? args)
        {
            // Calls to the logger arrive here under their method name; only warnings and errors
            // raise the count.
            if (operation!.Name is nameof(ILogger.LogWarning) or nameof(ILogger.LogError))
                Count++;
            return operation.ReturnType == typeof(string) ? "" : null;
        }
    }

    private class Note : PlayerCommand
    {
        public int Runs { get; private set; }

        public DateTime TimeOfRules { get; private set; }

        public string? Refusal { get; init; }

        public bool IsModifiedPlayer => true;

        /// <summary>
        /// Set from outside by whoever runs the command, and compared with TimeOfRules by the test.
        /// </summary>
        public DateTime CommandTime { get; set; }

        public void Execute(Player player)
        {
            // A refusal is thrown before anything is counted, so Runs holds successful runs only.
            if (Refusal != null)
                throw new VokCommonException(Refusal);
            Runs++;
            // The time is read during the run, because the session may set another one for the
            // next command.
            TimeOfRules = TimeService.CommandTime;
        }
    }
}
