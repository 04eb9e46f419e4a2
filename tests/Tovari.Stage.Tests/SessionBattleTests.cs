/*
 * Runs stage battles, battles against a player's base and replays through the shared session, then
 * compares the player in memory, the saved user, the open views and the final battle state.
 * BeginBattle prepares a stage and deploys the cards; FightBattle also plays the battle to its end
 * and returns home through LeaveResultScreen. A battle advances either by direct calls of
 * LogicUpdate, which is fast, or by Step and WaitUntil, which let the session run it with its
 * views. Replay tests first finish a battle, because they read the newest entry,
 * AttackHistories[0]. State checksums show whether two runs ended identically.
 */
using Velmora;

namespace Tovari;

/// <summary>Tests battles without a server: their start, their course and the return to the home base.</summary>
[Collection("Shared state")]
public sealed class SessionBattleTests : SessionTest
{
    [Fact]
    public void Battle_does_not_start_if_the_base_of_its_stage_is_missing()
    {
        var source = FileUtils.TextAssetSource;
        // The source is static and shared, so it is put back right after SetupBattle, before Step
        // lets other code load text assets.
        FileUtils.TextAssetSource = static path => throw new FileNotFoundException(path);
        session.TargetUser = session.ReturnSingleStageId = 101;
        session.SetupBattle(BattleMode.Single, false);
        FileUtils.TextAssetSource = source;
        Step(1);
        Assert.Equal((GameMode.BUILD, null), (session.currentMode, session.BattleMode));
        Assert.Contains(GUIView.CreatedViews, view => view is MessageBoxUIView);
    }

    /// <summary>
    /// Fights the same stage twice and expects the same total of gems after both battles, apart
    /// from the reward for a better time, which is recalculated from the best time in each round.
    /// </summary>
    [Fact]
    public void Medal_rewards_of_a_stage_are_paid_once_and_saved()
    {
        var player = Player.Instance!;
        // Raises the cards to their maximum level, so that the player earns all stars, whatever random seed the battle has.
        player.SelectedTeam.CardList.ForEach(static card => card.SetExpForce(card.GetNeedExpByLevel(card.CurrentMaxLevel)));
        // Taken before the first battle, because both rounds compare with this starting amount.
        var gems = player.Resources.Gems!.Amount;
        var reward = StoryMedalReward.GetList(101).Where(medal => medal.RewardType == MedalRewardType.Gem).Sum(medal => medal.Value);
        Assert.True(reward > 0);
        for (var i = 0; i < 2; i++)
        {
            FightBattle(101);
            Assert.Equal((BattleResult.MAX_STARS, gems + reward + GetClearTimeReward()), (player.StageResults.GetResult(101).stars, player.Resources.Gems.Amount));
        }
        // Only loot from free battles counts for quests about loot.
        Assert.Equal(0, player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.StealResource, (int)ResourceType.Gold)));
        Assert.Null(UnfinishedBattle.ReadAndDeleteMessage());
        Assert.DoesNotContain(false, session.GetOfflineCampaignReward(101).IsGotMedalRewards!);
        // Two victories with all stars still count as MAX_STARS, not as twice that number, so
        // repeating a stage doesn't advance this quest.
        Assert.Equal(BattleResult.MAX_STARS, player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.SingleBattleStarCount)));
        var saved = session.LoadUser();
        Assert.Equal((BattleResult.MAX_STARS, gems + reward + GetClearTimeReward()), (saved.StageResults.GetResult(101).stars, saved.Resources.Gems!.Amount));

        // Returns the gems for the player's best time. The second battle may be faster and earn more.
        int GetClearTimeReward() => ClearTimeReward.GetList(101).Where(time => time.IsEarned(player.StageResults.GetResult(101).clearTime!.Value)).Sum(time => time.Reward.Value);
    }

    [Fact]
    public void Replay_reproduces_the_battle_and_can_change_its_speed()
    {
        var originalChecksum = FightBattle(101);
        // The last stage of a chapter has special music, which must not play in the replay of another stage.
        session.SingleStageInfo = new(SinglePlayerData.Instance.GetAreaByStageId(101).Stages[^1], [], null, default);
        Assert.Equal(SinglePlayerData.GetCampaignByStageId(101)!.RewardCardTypeId, session.AttackHistories[0].LeaderCardTypeId);
        // Counts the calls of the callback given to PlayReplay. It must run exactly once, after
        // the replay has ended.
        var ends = 0;
        session.PlayReplay(session.AttackHistories[0].ReplayId, BattleMode.Multi, () => ends++);
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        Assert.Contains(GUIView.CreatedViews, view => view is ReplayMainUIView);
        Assert.Equal(BGMClips.Battle, SoundManager.BattleMusic);
        // Closing the game during a replay doesn't count as a retreat.
        Assert.Null(UnfinishedBattle.ReadAndDeleteMessage());
        // Keeps the replayed battle, because session.Field refers to the home base again when the
        // checksum is computed.
        var replayed = session.Field!.BattlePlayer!;
        Assert.Equal(0, MeasureSpeed("PauseButton"));
        // The wide range tolerates uneven timing. If 1x advances by 30 frames, anything from 60 to
        // 180 frames is accepted for 4x.
        Assert.InRange(MeasureSpeed("4xButton"), 2 * MeasureSpeed("1xButton"), 6 * MeasureSpeed("1xButton"));
        // Leaves the last frame to the session, which then returns to the home base.
        while (replayed.Scheduler.GameTime < replayed.EventRecorder.FinalGameTime - 1)
            replayed.LogicUpdate();
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Equal((originalChecksum, 1), (Battles.StateChecksum.Compute(replayed), ends));

        // Returns how many frames the replay advances during one second at the speed of the
        // clicked button. The short step before the measurement lets the new speed take effect.
        int MeasureSpeed(string speed)
        {
            Click<ReplayMainUIView>(speed);
            Step(0.1f);
            var start = replayed.Scheduler.GameTime;
            Step(1);
            return replayed.Scheduler.GameTime - start;
        }
    }

    [Fact]
    public void Battle_sounds_are_silent_while_the_battle_is_paused()
    {
        SoundManager.Create();
        var loopSound = new SEInfo(new CSVReader("", "FileName,Volume,AudioSource\nwinding,1,BASE_LOOP_SE", false).Lines[0], "FileName", "", true);
        // One second of a constant 0.5 instead of a wave: a sample of a wave could be near zero by
        // chance, whereas here a low value means silence.
        var clip = new AudioClip("winding", [.. Enumerable.Repeat(0.5f, AudioMixer.SampleRate)], 1, AudioMixer.SampleRate);
        SoundManager.SEManagerComp.PlayOneShotOrLoop(loopSound, null, null, clip);
        // Select runs in order, so the sound is first paused and then resumed. The second value
        // shows that a pause only silences the loop and doesn't end it.
        Assert.Equal([false, true], new[] { FixedPoint.ZERO, FixedPoint.ONE }.Select(IsAudibleAtSpeed));

        // After the player has left a paused battle, the sounds of the next battle must be audible.
        Assert.False(IsAudibleAtSpeed(FixedPoint.ZERO));
        // The pause isn't ended by a change to normal speed here. These two calls have to undo it,
        // or the loop started next would stay silent.
        SoundManager.SkipManager.ClearCounters();
        session.ResetBattleSpeed();
        SoundManager.SEManagerComp.PlayOneShotOrLoop(loopSound, null, null, clip);
        Assert.True(IsAudible());

        bool IsAudibleAtSpeed(FixedPoint speed)
        {
            ReplayMainUIAction.ChangeLogicSpeed(speed, session, stopEffects: true);
            return IsAudible();
        }

        // Renders a short piece of the mix and judges only its last sample, so that a transition
        // at the beginning of the piece doesn't affect the result.
        bool IsAudible()
        {
            var stereo = new float[AudioMixer.SampleRate / 10];
            World.Current.Module<Sound>().Mixer.Render(stereo);
            return stereo[^1] > 0.01f;
        }
    }

    /// <summary>
    /// Evolves a spell from 101 to 102 before the battle, casts it there, and checks that the
    /// laboratory in the replay has the evolved spell.
    /// </summary>
    [Fact]
    public void Replay_uses_the_spell_level_of_the_original_battle()
    {
        var laboratory = (MagicLaboratory)Player.Instance!.Field.CreateMapElement(0, MapType.MagicLaboratory, 0, 0, findEmpty: true)!;
        laboratory.RegisterSpell(Master<SpellType>.Get(101));
        laboratory.GetSpellBy(SpellLogicType.Heal)!.Evolve();
        // Evolving only raises the level. A completed production is what provides a spell to cast.
        laboratory.OnCompleteProduce(SpellLogicType.Heal);
        var battle = BeginBattle(101);
        // The event carries the current game time and takes effect in the LogicUpdate that
        // follows.
        session.SendAddReplayStep(new SpellEvent(SpellLogicType.Heal, battle.Field.Castle!.Position, battle.Scheduler.GameTime));
        battle.LogicUpdate();
        Assert.Single(battle.GetUsedSpells());
        battle.BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        // The battle is over, so a spell has no effect and isn't used up.
        laboratory.OnCompleteProduce(SpellLogicType.Heal);
        session.SendAddReplayStep(new SpellEvent(SpellLogicType.Heal, battle.Field.Castle!.Position, battle.Scheduler.GameTime));
        // The first spell was used during the battle and the second was produced after its end: 1
        // - 1 + 1 = 1. A count of 0 would mean that the late event had used one up.
        Assert.Equal(1, laboratory.CompletedSpellNum);
        LeaveResultScreen();

        session.PlayReplay(session.AttackHistories[0].ReplayId, BattleMode.Multi, null);
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        var replayed = (MagicLaboratory)session.Field!.BattlePlayer!.AttackerField.GetBuildingByType(MapType.MagicLaboratory)!;
        Assert.Equal(102, replayed.GetSpellBy(SpellLogicType.Heal)!.SpellType.Id);
    }

    /// <summary>
    /// Compares three runs of one battle: live in the session, simulated without a session or
    /// views, and replayed in the session. The two session runs change their speed and pause, which
    /// must not influence the result.
    /// </summary>
    [Fact]
    public void Final_battle_state_is_independent_of_speed_and_view()
    {
        var sessionChecksum = RunAtChangingSpeeds(BeginBattle(101));
        // The battle must be left before its entry in AttackHistories can be loaded and replayed.
        LeaveResultScreen();
        var simulatedChecksum = SimulateReplay(new BattleLog(session).Load(session.AttackHistories[0].ReplayId)!.Replay!);
        session.PlayReplay(session.AttackHistories[0].ReplayId, BattleMode.Multi, null);
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        Assert.Equal((simulatedChecksum, simulatedChecksum), (sessionChecksum, RunAtChangingSpeeds(session.Field!.BattlePlayer!)));
    }

    [Fact]
    public void Quitting_during_a_battle_saves_its_loot_and_stars()
    {
        var player = Player.Instance!;
        var (gold, wheat) = (player.Resources.Gold!.Amount, player.Resources.Wheat!.Amount);
        var battle = BeginBattle(101);
        // Stops at the first star while the battle is still in progress, so that quitting has
        // stars and loot to save and the entry counts as a win.
        while (battle.BattleResult.CurrentStars == 0)
            battle.LogicUpdate();
        // Fills the history with the IDs 10 down to 1. The interrupted battle then becomes 11, and
        // the oldest entry, 1, drops out, which leaves 11 down to 2.
        session.AttackHistories.AddRange(Enumerable.Range(1, 10).Reverse().Select(static id => new BattleHistorySummary { ReplayId = id }));
        World.CallQuitHooks();
        // A new BattleLog is created, so the summaries don't come from the list that the test has
        // just filled.
        var summaries = new BattleLog(session).Summaries;
        Assert.Equal(Enumerable.Range(2, 10).Reverse(), summaries.Select(static summary => (int)summary.ReplayId));
        Assert.Equal(
            (battle.BattleStatus.GetStolenResourceByType(ResourceType.Wheat).Amount, battle.BattleResult.CurrentValue, battle.BattleResult.CurrentStars, true),
            (summaries[0].StealWheat, summaries[0].BreakPercent, summaries[0].Stars, summaries[0].IsWin));
        Assert.Contains("撤退しました", UnfinishedBattle.ReadAndDeleteMessage());
        // Reading deletes the message, so the player is told about the retreat only once.
        Assert.Null(UnfinishedBattle.ReadAndDeleteMessage());
        var loadedPlayer = session.LoadUser();
        Assert.Equal(battle.BattleResult.CurrentStars, loadedPlayer.StageResults.GetResult(101).stars);
        Assert.Equal(gold + battle.BattleStatus.GetStolenResourceByType(ResourceType.Gold).Amount, loadedPlayer.Resources.Gold!.Amount);
        // The wheat balance combines both changes: the loot is added and the cost of the team is
        // subtracted, even though the battle was never finished.
        Assert.Equal(
            wheat + battle.BattleStatus.GetStolenResourceByType(ResourceType.Wheat).Amount - battle.Team.TotalCost(player), loadedPlayer.Resources.Wheat!.Amount);
    }

    [Fact]
    public void Side_stage_is_not_marked_as_new_after_quitting_during_its_battle()
    {
        // Read before the battle, because the stage is expected to leave this list.
        var newStageId = Player.Instance!.NotPlaySideStageIdList[0];
        BeginBattle(newStageId);
        World.CallQuitHooks();
        Assert.DoesNotContain(newStageId, session.LoadUser().NotPlaySideStageIdList);
    }

    /// <summary>The mark is used for a badge in the attack menu and for advice on the home screen.</summary>
    [Fact]
    public void Main_stage_is_marked_as_new_from_its_opening_to_its_first_battle()
    {
        var (player, story) = (Player.Instance!, SinglePlayerData.Instance);
        foreach (var stage in (int[])[101, 102])
        {
            BeginBattle(stage).BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
            // The stage just fought is the latest one open, but no longer counts as new, even
            // though the battle was lost.
            Assert.Equal((true, false), (story.IsOpenedLatestStage(player), story.HasNewMainStage(player)));
            // Stores one star for the stage without a victory. This opens the next stage, which
            // the next round or the checks after the loop rely on.
            player.StageResults.Overwrite(stage, new(1, null));
        }

        // CheckSingleStagePopup marks stages that open without a battle, but only after the player has begun to upgrade his castle.
        player.Field.Castle!.ForceChangeState(BuildingState.Upgrading);
        Assert.False(NewOpenedStageNews.Instance.CheckSingleStagePopup());
        Assert.True(story.HasNewMainStage(player));
    }

    [Fact]
    public void Battle_cost_and_loot_are_saved_without_quitting_the_game()
    {
        // With a fixed seed, so that the test always fights the same battle.
        GameEnvironment.GetVokSettings().BattleSeed = 7;
        var player = Player.Instance!;
        var wheat = player.Resources.Wheat.Amount;
        var battle = BeginBattle(101);
        var cost = battle.Team.TotalCost(player);
        Assert.True(cost > 0);
        // Loads the save while the battle is still running: the cost must already be stored at
        // this point, not only when the battle ends.
        Assert.Equal(wheat - cost, session.LoadUser().Resources.Wheat.Amount);

        while (!battle.BattleStatus.IsBattleOver)
            battle.LogicUpdate();
        // Neither the quit hooks nor the return home have run yet, so the end of the battle itself
        // must have saved the loot and the stars.
        var saved = session.LoadUser();
        Assert.Equal(battle.BattleResult.CurrentStars, saved.StageResults.GetResult(101).stars);
        Assert.Equal(wheat - cost + battle.BattleStatus.GetStolenResourceByType(ResourceType.Wheat).Amount, saved.Resources.Wheat.Amount);
    }

    /// <summary>
    /// Installs one handler that throws when the battle ends and one that throws when a view
    /// closes, then checks that the quit hooks still save the player.
    /// </summary>
    [Fact]
    public void Player_is_saved_on_quit_even_if_other_handlers_throw()
    {
        BeginBattle(101).BattleStatus.PriorityBattleEndObservers += static _ => throw new InvalidOperationException();
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.CloseObservers += static () => throw new InvalidOperationException();
        // Changed only in memory after everything else, so the loaded name can match only if the
        // player was saved during the quit.
        Player.Instance!.Name = "最後";
        World.CallQuitHooks();
        Assert.Equal("最後", session.LoadUser().Name);
    }

    [Fact]
    public void Battle_against_a_player_continues_while_the_device_sleeps()
    {
        // The base of stage 101 serves as the opponent's base, so a battle in Multi mode can be
        // tested without a server.
        session.SetBattleData(session.LoadStagePlayer(101), 1, TimeService.UtcNow);
        session.SetupBattle(BattleMode.Multi, false);
        WaitForBattleScreen();
        Step(0.1f);
        var screen = GUIViewNGUI.GetFirstView<BattleScreenUIView>()!;
        var battle = session.Field!.BattlePlayer!;
        PlaceHeadquarters(battle);
        var remaining = screen.RemainingSeconds;
        // The sleep is shorter than the remaining preparation time. It shortens the countdown by
        // 30 seconds, but must not start the battle, so the game time stays 0.
        session.ResumeBattleOrRestart(TimeSpan.FromSeconds(30));
        Step(0.05f);
        Assert.Equal((remaining - 30, 0), (screen.RemainingSeconds, battle.Scheduler.GameTime));

        // Now the sleep outlasts the preparation by 60 seconds. The battle must start by itself
        // and catch up 60 × FIXED_FPS frames, unless it is over sooner.
        session.ResumeBattleOrRestart(TimeSpan.FromSeconds(screen.RemainingSeconds + 60));
        WaitUntil(() => battle.Scheduler.GameTime >= 60 * Scheduler.FIXED_FPS || battle.BattleStatus.IsBattleOver);
        Assert.Equal(GameMode.BATTLE, session.currentMode);

        var restarts = 0;
        session.ReStartGameObservers += () => restarts++;
        session.ResumeBattleOrRestart(TimeSpan.FromSeconds(BattleStatus.MATCH_TIME_SECONDS));
        // Both values are read after the long sleep. If the battle is over by then, the game must
        // have restarted exactly once, otherwise not at all.
        Assert.Equal(battle.BattleStatus.IsBattleOver ? 1 : 0, restarts);
    }

    [Fact]
    public void Battle_is_paused_while_the_field_is_hidden()
    {
        var battle = BeginBattle(101);
        // Makes sure that the battle is advancing before it is hidden. Otherwise an unchanged time
        // would prove nothing.
        WaitUntil(() => battle.Scheduler.GameTime > 0);
        var time = battle.Scheduler.GameTime;
        // BackgroundMode lasts only for this one step, because the using statement disposes of it
        // afterwards. The battle must then continue.
        using (new BackgroundMode())
            Step(0.5f);
        Assert.Equal(time, battle.Scheduler.GameTime);
        Step(0.5f);
        Assert.True(battle.Scheduler.GameTime > time);
    }

    [Fact]
    public void Barrack_guards_and_morale_icons_are_shown_only_before_the_battle()
    {
        session.SetBattleData(session.LoadStagePlayer(205), 1, TimeService.UtcNow);
        session.SetupBattle(BattleMode.Multi, false);
        WaitForBattleScreen();
        var field = session.FieldComponent!;
        var barrack = (BarrackComponent)field.GetMapElementComponent(field.Field.GetFirstBuildingByType(MapType.Barrack)!)!;
        Assert.True(barrack.IsHoverButtonPerformed());
        Assert.Equal("Depth", barrack.SpriteComponent!.DepthTransform.SceneObject.Name);
        // Walls are left out of the count, because they get no icon even if they have skill power.
        var powerful = field.Field.MapElements.Count(static element => element is { HasSkillPower: true, MapType: not MapType.Wall });
        Assert.Equal(powerful, field.SceneObject.GetComponentsInChildren<SkillPowerIconComponent>().Count());

        // The headquarters are placed before the assault starts, and the wait for GameMode.BATTLE
        // ensures that the icons are checked after the switch.
        PlaceHeadquarters(session.Field!.BattlePlayer!);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading);
        Assert.False(barrack.IsHoverButtonPerformed());
        Assert.Empty(field.SceneObject.GetComponentsInChildren<SkillPowerIconComponent>());
    }

    [Fact]
    public void Tutorial_battle_begins_with_the_preparation_and_without_a_time_limit()
    {
        var source = FileUtils.TextAssetSource;
        // Answers each request for a text asset with the file of stage 101. The lambda calls the
        // saved delegate, because going through the property would make it call itself.
        FileUtils.TextAssetSource = _ => source(AllStoryData.StageIdToFilename(101));
        session.ForceStartGame(1, battle: true, null);
        WaitUntil(() => session.Field?.BattlePlayer != null && !Loader.IsLoading);
        // Restored only now, because the field is still loading during the wait above and needs
        // the replaced source.
        FileUtils.TextAssetSource = source;
        Assert.Equal((GameMode.PREBATTLE, true), (session.currentMode, session.Field!.BattlePlayer!.Scheduler.IsInfinity));
    }

    [Fact]
    public void Result_of_a_lost_battle_shows_the_continue_label_automatically()
    {
        BeginBattle(101).BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        var result = GUIView.CreatedViews.OfType<BattleResultUIView>().Single().RootObject!.GetComponentInChildren<BattleResultComponent>()!;
        // Nothing is clicked after the result screen has opened, so the label has to appear by
        // itself.
        WaitUntil(() => result.continueLabel!.SceneObject.ActiveInHierarchy);
    }

    [Fact]
    public void Result_screen_does_not_open_after_the_battle_was_left()
    {
        BeginBattle(101).BattleStatus.EndBattle(BattleResult.BattleEndCauseType.FULL_BROKEN);
        session.ReturnToBuildMode(false, null);
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        // Waits one second longer than the delay before the result screen, so that a screen opened
        // late would be noticed.
        Step(BattleScreenUIView.WAIT_SECONDS_FOR_BATTLE_END + 1);
        Assert.DoesNotContain(GUIView.CreatedViews, view => view is BattleResultUIView);
    }

    /// <summary>
    /// Whether the first battle is won isn't fixed, so the expected stage depends on its outcome:
    /// 102 after a victory, 101 after a defeat.
    /// </summary>
    [Fact]
    public void Only_the_first_victory_leads_to_the_next_stage()
    {
        var results = Player.Instance!.StageResults;
        FightBattle(101);
        Assert.Equal(results.IsStageCleared(101) ? 102 : 101, session.ReturnSingleStageId);
        // Marks the stage as cleared in either case, so that the second battle can't be a first
        // victory.
        results.Overwrite(101, new(3, null));
        FightBattle(101);
        Assert.Equal(101, session.ReturnSingleStageId);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Damaged_or_missing_replay_is_not_played(bool isDamaged)
    {
        const long REPLAY_ID = 3;
        var filename = BattleLog.GetFilename(REPLAY_ID);
        // Removes any replay with this ID, so that the file is really missing when isDamaged is
        // false.
        FileUtils.DeleteFiles([filename]);
        if (isDamaged)
        {
            FileUtils.SaveWithMD5(filename, new MemoryStream([1, 2, 3]));
            // The file is closed at the end of this block, before PlayReplay opens it.
            using var file = File.OpenWrite(FileUtils.GetFullFilename(filename));
            // Overwrites the last byte and keeps the length, so the content no longer agrees with
            // the checksum that SaveWithMD5 stored.
            file.Seek(-1, SeekOrigin.End);
            file.WriteByte(0);
        }
        using (var log = new LogCapture())
        {
            session.PlayReplay(REPLAY_ID, BattleMode.Multi, null);
            // A damaged file is logged once, while a missing one is not logged. The player sees a
            // message box in both cases.
            Assert.Equal(isDamaged ? 1 : 0, log.Messages.Count);
        }
        Step(1);
        Assert.Equal(GameMode.BUILD, session.currentMode);
        Assert.Contains(GUIView.CreatedViews, view => view is MessageBoxUIView);
    }

    [Fact]
    public void Replay_of_a_removed_stage_shows_a_message_and_returns_home()
    {
        FightBattle(101);
        var filename = BattleLog.GetFilename(session.AttackHistories[0].ReplayId);
        // Loads the recorded battle, changes its stage to one that doesn't exist and saves it with
        // a matching checksum. The file thus passes as intact, and only the search for the stage
        // fails.
        FileUtils.LoadWithMD5(filename, false, out var file);
        SerializeUtils.DeserializeObject<LoggedBattle>(file!, out var battle);
        battle!.StageId = 99999;
        FileUtils.SaveWithMD5(filename, new MemoryStream(SerializeUtils.GetByteArray(battle)));

        session.PlayReplay(session.AttackHistories[0].ReplayId, BattleMode.Multi, null);
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is MessageBoxUIView));
        // The message has to be confirmed before the wait for the home base.
        Click<MessageBoxUIView>("OkButton");
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Same(Player.Instance!.Field, session.Field);
        Assert.Contains(GUIView.CreatedViews, static view => view is BuildMainUIView);
    }

    /// <summary>Fights the battle of a stage at maximum speed, and returns to the home base.</summary>
    /// <returns>The checksum of the battle's final state.</returns>
    private ulong FightBattle(int stageId)
    {
        var battle = BeginBattle(stageId);
        while (!battle.BattleStatus.IsBattleOver)
            battle.LogicUpdate();
        var checksum = Battles.StateChecksum.Compute(battle);
        LeaveResultScreen();
        return checksum;
    }

    /// <summary>
    /// Waits for the result screen, so the battle must already be over when this is called. The
    /// final checks make sure that the session has switched back to the player's own field and has
    /// no battle mode left.
    /// </summary>
    private void LeaveResultScreen()
    {
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        session.TryEndBattleInternal(null, isCreateField: true);
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Same(Player.Instance!.Field, session.Field);
        Assert.Null(session.BattleMode);
    }

    /// <summary>Lets the session run the battle at changing speeds and with pauses. Returns the checksum of the final state.</summary>
    private ulong RunAtChangingSpeeds(BattlePlayer battle)
    {
        // 256 is the normal speed, and 0 is a pause.
        var speeds = new[] { 1024, 256, 1024, 0, 512, 1024, 128 };
        // Read before the loop as a second limit: a replay can reach its last recorded frame
        // without the battle being decided.
        var lastFrame = battle.EventRecorder.FinalGameTime;
        for (var i = 0; !battle.BattleStatus.IsBattleOver && battle.Scheduler.GameTime <= lastFrame; i++)
        {
            // Changes the speed after every 20 steps of 0.05 seconds, which is once a second. For
            // example, i = 60 selects speeds[3], the pause, and i = 140 starts again with
            // speeds[0].
            if (i % 20 == 0)
                ReplayMainUIAction.ChangeLogicSpeed(FixedPoint.CreateFromRaw(speeds[i / 20 % speeds.Length]), session, stopEffects: true);
            Step(0.05f);
        }
        return Battles.StateChecksum.Compute(battle);
    }

    /// <summary>
    /// Rebuilds a recorded battle from its two players, its inputs and its random seed, and runs it
    /// without the session or a view. This gives the reference checksum for the runs at changing
    /// speeds.
    /// </summary>
    private static ulong SimulateReplay(Replay replay)
    {
        var (attacker, defender, inputs) = (replay.AttackingPlayer!, replay.AttackedPlayer!, replay.EventRecorder!);
        attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
        defender.Field.InitializeCommonContext(defender, true, defender.MapElementMasterType);
        // The seed of the recording has to be set before the battle is built and run. Other random
        // numbers would lead to a different final state.
        RandomUtils.SetSeed(replay.VerInfo.rngSeed);
        var scheduler = new Scheduler();
        // Connects the recorded inputs with the same scheduler that drives the battle, so that
        // they are applied at their original game times.
        inputs.SetBattleContext(defender.Field, scheduler);
        var battle = new BattlePlayer(
            scheduler, inputs, defender.Field, attacker, attacker.SelectedTeam, replay.VerInfo.rngSeed, BattleMode.Single, null, replay.StartTime);
        // The field needs the finished BattlePlayer, and the loot is calculated for this attacker,
        // so both steps come after the constructor and before StartBattle.
        defender.Field.InitializeBattleContext(battle);
        defender.Field.CalculateLootableResources(true, attacker);
        battle.BattleStatus.StartBattle();
        // Also stops when the scheduler is over, so that a recording without a decided battle ends
        // too.
        while (!battle.BattleStatus.IsBattleOver && !scheduler.IsOver)
            battle.LogicUpdate();
        return Battles.StateChecksum.Compute(battle);
    }

    /// <summary>
    /// Returns a battle with the cards deployed but not yet fought to its end. The caller advances
    /// it with LogicUpdate, lets the session run it, or ends it with EndBattle.
    /// </summary>
    private BattlePlayer BeginBattle(int stageId)
    {
        PrepareStage(stageId);
        return DeployAllCards();
    }
}
