/*
 * Checks the life of an offline session: starting, saving and loading records, changes of mode,
 * evening light, work that goes on while the player is away, and restarts after errors. The game
 * advances through `Step` and `WaitUntil`, and `TestClock` replaces the current time until it is
 * disposed. A start of the game is simulated by clearing the session's progress flags and calling
 * `StartNormalGame`, which loads the record from the files again. Records rotate through
 * `GameLogicComponent.userFilenames`, so several tests damage or fill these files to find out
 * which record is used. `CountingCommand` makes the execution of player commands visible, and
 * `AnswerRestartDialog` confirms the dialog that ends a session.
 */
using System.Collections;
using Velmora;

namespace Tovari;

/// <summary>Tests a whole session with the game's own content, but without a window of the operating system.</summary>
[Collection("Shared state")]
public sealed class SessionTests : SessionTest
{
    [Fact]
    public void New_player_starts_at_his_own_base()
    {
        Assert.Same(session, GameLogicComponent.Instance);
        Assert.Equal((GameMode.BUILD, true, true), (session.currentMode, session.IsCreatedField, session.IsInitialized));
        Assert.Same(Player.Instance!.Field, session.Field);
        Assert.NotNull(session.Field!.Castle);
        Assert.False(Loader.IsLoading);
        Assert.DoesNotContain(GUIView.CreatedViews, view => view is SummaryUIView);
        // A new player has resources to collect from the beginning.
        Assert.All(session.CreateSamplePlayer().Field.MapElements.OfType<ResourceProduceBuilding>(), static producer => Assert.True(producer.StoredResource.Amount > 0));
    }

    [Fact]
    public void Game_start_completes_an_interrupted_tutorial()
    {
        var player = Player.Instance!;
        // The default value stands for a tutorial that hasn't reached its end, as after quitting
        // in the middle of it.
        player.TutorialData.CurrentStep = default;
        // The flag is still set from the start of the test session. Without clearing it, the wait
        // below could end before the new start has done its work.
        session.IsFinishedBuildMainUI = false;
        session.StartNormalGame();
        WaitUntil(() => session.IsFinishedBuildMainUI && !Loader.IsLoading);
        Assert.Equal((TutorialStep.END, false), (player.TutorialData.CurrentStep, session.IsShielded));
        Assert.Same(player.Field, session.Field);
        Assert.Null(Scene.Find("TutorialSceneController"));
    }

    [Fact]
    public void Player_commands_use_the_battles_fixed_time_and_are_ignored_during_visits()
    {
        var command = new CountingCommand();
        session.ExecutePlayerCommandIfAllowed(command);
        Assert.Equal((1, command.CommandTime), (command.RunCount, command.ExecutionTime));

        (session.NeedFixedTime, session.BattleStartTime) = (true, new DateTime(2020, 1, 2, 3, 4, 5, DateTimeKind.Utc));
        // Taken while the fixed time is already configured but no command runs. The comparison
        // below proves that the start time of the battle applies during the execution and is taken
        // back afterwards.
        var now = TimeService.CommandTime;
        session.ExecutePlayerCommand(command);
        Assert.Equal((session.BattleStartTime, now), (command.ExecutionTime, TimeService.CommandTime));
        // During the tutorial, commands don't get the start time of the battle.
        Player.Instance!.TutorialData.CurrentStep = default;
        Assert.NotEqual(session.BattleStartTime, session.GetCommandTime());
        Player.Instance.TutorialData.CurrentStep = TutorialStep.END;

        // The counter stands at 2, one run from each of the earlier calls. During a visit the
        // command is dropped without an exception, so it stays there.
        session.currentMode = GameMode.VISITOR;
        session.ExecutePlayerCommandIfAllowed(command);
        Assert.Equal(2, command.RunCount);
    }

    [Fact]
    public void Server_time_is_up_to_date_after_an_offline_game_resumes()
    {
        // Simulates a server time that went stale during eight hours of sleep. Resuming has to
        // replace it, and the tolerance of a minute covers the running time of the test.
        session.CurrentServerTime = DateTime.UtcNow.AddHours(-8);
        World.Current.SetPaused(true);
        World.Current.SetPaused(false);
        Assert.Equal(DateTime.UtcNow, TimeService.GetCurrentServerTime(), TimeSpan.FromMinutes(1));
    }

    [Fact]
    public void Refused_command_shows_a_message_and_throws()
    {
        // The refusal takes two ways: the exception reaches the caller, who must not continue as
        // if the command had succeeded, and the player gets a message shortly afterwards.
        Assert.Throws<VokCommonException>(() => session.ExecutePlayerCommandIfAllowed(new CountingCommand { ErrorMessage = "倉庫がいっぱいです" }));
        Step(0.1f);
        Assert.Contains(GUIView.CreatedViews, view => view is MessageBoxUIView);
    }

    [Fact]
    public void Tutorial_map_is_never_saved_as_the_players_record()
    {
        var (player, source) = (Player.Instance!, FileUtils.TextAssetSource);
        // Whatever file is requested, the replacement returns the map of stage 101, which serves
        // as the tutorial map here. It has to be undone right after loading, or later requests for
        // files would get this map too.
        FileUtils.TextAssetSource = _ => source(AllStoryData.StageIdToFilename(101));
        session.LoadBackedUpTutorialUser(1);
        FileUtils.TextAssetSource = source;
        Assert.NotSame(player, Player.Instance);
        // The name is given to the real player while the tutorial player is active. Finding it in
        // the saved record shows that neither way of saving wrote the tutorial player, not even
        // the explicit `SaveUser` call with him.
        player.Name = "自分";
        session.ForceSaveAll();
        session.SaveUser(Player.Instance!);
        Assert.Equal("自分", session.LoadUser().Name);

        // Advancing the tutorial ends the exchange and makes the real player, the very same
        // object, current again.
        session.SendAdvanceTutorialStepCommand();
        Assert.Same(player, Player.Instance);
    }

    [Fact]
    public void Pausing_the_game_saves_the_record()
    {
        Player.Instance!.Name = "中断";
        World.SetPaused(true);
        Assert.Equal("中断", session.LoadUser().Name);
    }

    [Fact]
    public void Unreadable_record_is_kept_under_another_name()
    {
        session.SaveUser(Player.Instance!);
        // One save fills exactly one of the alternating files. `Assert.Single` checks this and
        // returns the name of the file to damage.
        var filename = Assert.Single(GameLogicComponent.userFilenames, static filename => FileUtils.Exists(filename));
        File.WriteAllText(FileUtils.GetFullFilename(filename), "torn");
        // With no readable record left, loading returns a new player at the opening of the
        // tutorial instead of throwing an exception.
        Assert.Equal(TutorialStep.OPENING, session.LoadUser().TutorialData.CurrentStep);
        Assert.Equal((false, true), (FileUtils.Exists(filename), FileUtils.Exists(filename + ".unreadable")));
    }

    /// <summary>
    /// If all saved records are unreadable, for example because a newer version wrote them, the game adds an ending to the names of the files. The
    /// player can restore the records later by removing this ending.
    /// </summary>
    [Fact]
    public void Record_set_aside_can_be_restored_after_further_play()
    {
        var folder = new DirectoryInfo(FileUtils.GetDocumentsFolder());
        // Two records are set aside one after the other. The second round must not cost the player
        // the record from the first one.
        foreach (var name in new[] { "一番", "二番" })
        {
            Player.Instance!.Name = name;
            session.SaveUser(Player.Instance);
            FileUtils.RenameUnreadable(GameLogicComponent.userFilenames);
        }
        Player.Instance!.Name = "三番";
        session.SaveUser(Player.Instance);

        // `ChangeExtension` with null removes just the last ending, which restores the original
        // name. The record saved in the meantime may occupy that name, so overwriting has to be
        // allowed.
        foreach (var file in folder.GetFiles("*.unreadable"))
            file.MoveTo(Path.ChangeExtension(file.FullName, null), overwrite: true);
        Assert.Equal("一番", session.LoadUser().Name);
    }

    [Fact]
    public void Player_is_informed_about_an_unreadable_record_before_the_game_starts()
    {
        session.SaveUser(Player.Instance!);
        File.WriteAllText(FileUtils.GetFullFilename(GameLogicComponent.userFilenames[0]), "torn");
        // Puts the session back into the state before its first start. Otherwise `StartNormalGame`
        // wouldn't go through loading the damaged record again.
        session.IsInitialized = session.IsStartInterrupted = session.IsLoadedOnce = false;
        session.StartNormalGame();
        Step(1);
        // The dialog holds up the start: as long as it is open, the tutorial hasn't taken over.
        // Submitting it continues the start immediately, without another step.
        Assert.Equal((true, false), (DialogManager.Instance.IsDisplay, session.IsStartInterrupted));
        DialogManager.Instance.OnSubmit();
        // The tutorial begins.
        Assert.Equal((false, true), (DialogManager.Instance.IsDisplay, session.IsStartInterrupted));
    }

    [Fact]
    public void Older_record_is_loaded_when_newer_ones_are_unreadable()
    {
        Player.Instance!.Name = "三つ前";
        session.SaveUser(Player.Instance);
        // Undamaged files whose content isn't a record.
        FileUtils.SaveLatestFile(GameLogicComponent.userFilenames, [1, 2, 3]);
        FileUtils.SaveLatestFile(GameLogicComponent.userFilenames, [1, 2, 3]);
        // Loading has to pass over two newer files to find this record. It still exists because
        // the rotation has room for at least three files.
        Assert.Equal("三つ前", session.LoadUser().Name);
    }

    [Fact]
    public void Previous_record_is_used_when_the_latest_has_no_base()
    {
        Player.Instance!.Name = "一つ前";
        session.SaveUser(Player.Instance);
        // `fillField: false` creates a player without a base. His record can be serialized and
        // read without an error, so the defect isn't noticed by reading the file.
        session.SaveUser(new Player(1, "壊れた", fillField: false) { Name = "壊れた" });
        // `LoadUser` itself accepts the latest record. The missing base is noticed during the
        // start below, which then falls back to the previous record and informs the player.
        Assert.Equal("壊れた", session.LoadUser().Name);

        session.IsInitialized = session.IsFinishedBuildMainUI = session.IsLoadedOnce = false;
        session.StartNormalGame();
        WaitUntil(() => session.IsFinishedBuildMainUI && !Loader.IsLoading);
        Assert.Equal("一つ前", Player.Instance!.Name);
        Assert.Same(Player.Instance.Field, session.Field);
        Step(0.1f);
        Assert.Contains(GUIView.CreatedViews, static view => view is NotificationLabelUIView);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Error_on_the_way_to_another_base_returns_the_player_home(bool failsInCoroutine)
    {
        session.TargetPlayer = session.LoadStagePlayer(101);
        session.TransitionToMode(GameMode.VISITOR, false, null, null, () =>
        {
            if (!failsInCoroutine)
                throw new VokCommonException("道がない");
            // The second case throws inside a coroutine, where no caller of the transition could
            // catch the exception. The session has to handle it in the same way as the direct one.
            session.StartTransitionPart(ThrowInNextFrame());
        }, null);
        // The other base may still be loading when the message appears, but the loading screen must close.
        WaitUntil(static () => !Loader.IsLoading && GUIView.CreatedViews.Any(static view => view is MessageBoxUIView));
        Click<MessageBoxUIView>("OkButton");
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Same(Player.Instance!.Field, session.Field);

        static IEnumerator ThrowInNextFrame()
        {
            // The pause of one frame moves the exception out of the call that started the
            // coroutine.
            yield return null;
            throw new VokCommonException("道がない");
        }
    }

    /// <summary>
    /// The clock shows half past each hour. Light and music follow different rules: in a battle at
    /// 20:30 the light stays white, but the music for the town is already the evening one, so the
    /// last assertion depends on the hour alone.
    /// </summary>
    [Theory]
    [InlineData(17, GameMode.BUILD, false)]
    [InlineData(18, GameMode.BUILD, true)]
    [InlineData(23, GameMode.VISITOR, true)]
    [InlineData(5, GameMode.BUILD, true)]
    [InlineData(6, GameMode.BUILD, false)]
    [InlineData(20, GameMode.BATTLE, false)]
    public void Evening_light_lasts_from_6_pm_to_6_am_except_in_battles(int hour, GameMode mode, bool isDim)
    {
        // The test clock works in UTC, while the evening follows the local time. The conversion
        // makes the rows valid in any time zone.
        using var clock = new TestClock(new DateTime(2026, 10, 5, hour, 30, 0, DateTimeKind.Local).ToUniversalTime());
        session.currentMode = mode;
        // The light changes gradually, so the test gives it five seconds to reach its final color.
        Step(5);
        Assert.Equal(isDim, GameEnvironment.GetMainCamera()!.Light != Color.White);
        Assert.Equal(hour is >= 18 or < 6, SoundManager.TownMusic == BGMClips.FieldEvening);
    }

    [Fact]
    public void Evening_begins_only_after_the_tutorial()
    {
        using var clock = new TestClock(new DateTime(2026, 10, 5, 20, 0, 0, DateTimeKind.Local).ToUniversalTime());
        session.currentMode = GameMode.BUILD;
        // At 20:00 the hour alone would call for evening light. The unfinished tutorial is what
        // keeps the light white and the music at its daytime clip, and it is the one thing that
        // changes below.
        Player.Instance!.TutorialData.CurrentStep = default;
        Step(5);
        Assert.Equal((Color.White, BGMClips.Field), (GameEnvironment.GetMainCamera()!.Light, SoundManager.TownMusic));
        Player.Instance.TutorialData.CurrentStep = TutorialStep.END;
        Step(5);
        Assert.NotEqual(Color.White, GameEnvironment.GetMainCamera()!.Light);
    }

    [Fact]
    public void Evening_light_fades_in_gradually_during_the_game()
    {
        using var clock = new TestClock(new DateTime(2026, 10, 5, 17, 59, 0, DateTimeKind.Local).ToUniversalTime());
        session.currentMode = GameMode.BUILD;
        Step(5);
        clock.UtcNow += TimeSpan.FromMinutes(1);
        Step(1);
        var blueAfterOneSecond = GameEnvironment.GetMainCamera()!.Light.B;
        Step(5);
        // After one second the fade must have begun but not ended. If the final blue were 0.6, for
        // example, the value after a second would have to lie between 0.7 and 0.99, so both a
        // sudden change and a missing one fail.
        Assert.InRange(blueAfterOneSecond, GameEnvironment.GetMainCamera()!.Light.B + 0.1f, 0.99f);
    }

    [Fact]
    public void Shop_music_continues_when_the_evening_begins()
    {
        // One minute before the evening, so that the change of music becomes due while the shop is
        // open.
        using var clock = new TestClock(new DateTime(2026, 10, 5, 17, 59, 0, DateTimeKind.Local).ToUniversalTime());
        SoundManager.Create();
        SoundManager.Load();
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.FIELD, false, false);
        new ShopMenuUIAction().Perform();
        var music = SoundManager.GetMainAudioSource(AudioSourceType.BASE_BGM, AudioSourceMultiType.SECONDARY)!;
        WaitUntil(() => music.Clip?.Name == "shop");
        clock.UtcNow += TimeSpan.FromMinutes(1);
        Step(1);
        Assert.Equal((true, "shop"), (music.IsPlaying, music.Clip?.Name));
        // The evening clip has to wait until the shop is closed. The music then goes directly to
        // the evening clip, not back to the daytime one.
        GUIView.CloseByType<ShopMenuUIView>(true);
        WaitUntil(() => music.Clip?.Name == "evening");
    }

    [Fact]
    public void Changed_gem_balance_is_saved_with_the_next_command()
    {
        var gems = Player.Instance!.Resources.Gems!;
        // Gems are added outside of any command. The command below doesn't touch them, but it
        // reports a modified player, and its execution is what writes the record with the new
        // balance.
        gems.AddForFree(10, ResourceChangeReason.CHEAT);
        session.ExecutePlayerCommand(new CountingCommand());
        Assert.Equal(gems.Amount, session.LoadUser().Resources.Gems!.Amount);
    }

    [Fact]
    public void Failed_save_is_repeated_before_the_game_restarts()
    {
        // Records are first written to a file with the ending ".new". A folder with the same name
        // makes this fail for each of the alternating files, as a full disk would.
        var blockingFolders = GameLogicComponent.userFilenames.Select(static filename => FileUtils.GetFullFilename(filename + ".new")).ToList();
        blockingFolders.ForEach(static path => Directory.CreateDirectory(path));
        Player.Instance!.Name = "満杯";
        session.ForceSaveAll();
        Step(1);
        AnswerRestartDialog();
        // Confirming the dialog tries to save again. As this fails too, the session stays alive
        // and the dialog is there once more, so the progress in memory isn't lost.
        Assert.Equal((true, true), (session.Exists(), session.IsVisibledRestartDialog));

        // With the folders gone, the next confirmation can save, and the session ends only then.
        blockingFolders.ForEach(Directory.Delete);
        AnswerRestartDialog();
        Assert.False(session.Exists());
        Assert.Equal("満杯", session.LoadUser().Name);
    }

    [Fact]
    public void Record_that_cannot_be_serialized_opens_the_restart_dialog()
    {
        // A player without settings makes the serialization itself fail, unlike a disk problem
        // that may go away before the next attempt.
        Player.Instance!.Settings = null!;
        session.ForceSaveAll();
        Step(1);
        Assert.True(session.IsVisibledRestartDialog);
        // Saving would fail again, so the game restarts without saving.
        AnswerRestartDialog();
        Assert.False(session.Exists());
    }

    /// <summary>Another damaged file or a fault of the game can prevent the start as well, so readable records must not be lost.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Records_whose_town_cannot_be_built_are_only_set_aside_if_the_player_starts_a_new_game(bool startsNewGame)
    {
        // Without its castle the town can't be built, although the record itself remains readable.
        Player.Instance!.Field.MapElements.Remove(Player.Instance.Field.Castle!);
        // Saves as many times as there are files, so that each of them holds this record. The
        // start finds no better one to fall back to, and `ReadRecords` finds all files.
        Array.ForEach(GameLogicComponent.userFilenames, _ => session.SaveUser(Player.Instance));
        var records = ReadRecords("");
        session.IsInitialized = session.IsFinishedBuildMainUI = session.IsLoadedOnce = false;
        session.StartNormalGame();
        WaitUntil(() => session.IsVisibledRestartDialog);
        // The oldest record can be from the tutorial, in which the game usually saves before it has built the town.
        Player.Instance!.TutorialData.CurrentStep = default;
        session.ForceSaveAll();
        Step(3);
        // The dialog for the failed start is open, so even an explicit save must leave the files
        // unchanged to the byte.
        Assert.Equal(records, ReadRecords(""));

        if (startsNewGame)
        {
            // Cancelling chooses a new game. This leads to a further dialog, whose confirmation
            // below ends the session and sets the records aside.
            Click<MessageBoxUIView>("CancelButton");
            Step(1);
        }
        AnswerRestartDialog();
        Assert.False(session.Exists());
        Assert.Equal(records, ReadRecords(startsNewGame ? ".unreadable" : ""));

        // Reads the files in the order of their names and throws if one is missing, so the
        // comparison also proves that each record exists under the expected name.
        static List<byte[]> ReadRecords(string suffix) => [.. GameLogicComponent.userFilenames.Select(name => File.ReadAllBytes(FileUtils.GetFullFilename(name + suffix)))];
    }

    [Fact]
    public void Saved_record_keeps_spells_posts_known_cards_and_opened_stages()
    {
        const int LostCard = 4000101;
        const int SeenStage = 7;
        const int NewStage = 8;
        var player = Player.Instance!;
        player.GotCardTypeIdList.Add(LostCard);
        player.OpenedSideStageIdList.Add(SeenStage);
        player.NotPlaySideStageIdList = [NewStage];
        player.NotPlaySingleStageId = NewStage;
        player.Tweets.Add(new TweetMessage(player.Id, player.Name, player.Cards[0].Type) { Message = "やあ" });
        // Laboratories aren't part of the new player's town, so one is built here. `findEmpty`
        // lets it move from the castle's position, which is occupied, to a free place.
        var laboratory = (MagicLaboratory)MapElement.InstantiateFromMaster(
            player.Field, MapElement.GetId(MapType.MagicLaboratory, 4, 0), player.Field.Castle!.MapPosition, findEmpty: true, initializeContext: true)!;
        // One finished spell in addition to the two that are still being brewed below, so that
        // both kinds have to survive saving.
        laboratory.GetSpellBy(SpellLogicType.Heal)!.AddNum();
        var workTime = laboratory.GetSpellBy(SpellLogicType.Heal)!.SpellType.CreateTime;
        // The two spells are queued three quarters of a brewing time ago and are brewed one after
        // the other. Seen from now, the first is due after 0.25 and the second after 1.25 brewing
        // times.
        using (new TestClock(DateTime.UtcNow - workTime * 0.75))
        {
            laboratory.TimedMagicProducer.AddProduceMagic(SpellLogicType.Heal);
            laboratory.TimedMagicProducer.AddProduceMagic(SpellLogicType.Heal);
        }
        session.SaveUser(player);

        var saved = session.LoadUser();
        Assert.Contains(LostCard, saved.GotCardTypeIdList);
        Assert.Equal([SeenStage], saved.OpenedSideStageIdList);
        Assert.Equal([NewStage], saved.NotPlaySideStageIdList);
        Assert.Equal(NewStage, saved.NotPlaySingleStageId);
        Assert.Equal("やあ", saved.Tweets[^1].Message);
        var kept = (MagicLaboratory)saved.Field.GetBuildingByType(MapType.MagicLaboratory)!;
        // One spell is finished and three exist in total, including the two in the queue.
        Assert.Equal((1, 3), (kept.CompletedSpellNum, kept.SpellNum));
        // Spells that are due are completed by the next synchronization.
        using (new TestClock(DateTime.UtcNow + workTime * 0.5))
            kept.Synchronize();
        Assert.Equal((2, 3), (kept.CompletedSpellNum, kept.SpellNum));
    }

    [Fact]
    public void Obstacles_grow_while_the_player_is_away()
    {
        var player = Player.Instance!;
        session.SaveUser(player);
        // Growth for the time of absence is calculated while a record is loaded, so changing the
        // clock after saving is enough. The player in memory stays as he was and provides the
        // number for comparison.
        using var clock = new TestClock(DateTime.UtcNow.AddDays(100));
        // The more obstacles there are, the fewer grow, and sometimes none. So the test tries up to 20 times.
        Assert.Contains(Enumerable.Range(0, 20), _ => session.LoadUser().Field.GetCountByType(MapType.Obstacle) > player.Field.GetCountByType(MapType.Obstacle));
    }

    [Fact]
    public void Building_work_is_completed_while_the_player_is_away()
    {
        var player = Player.Instance!;
        var (stone, castle) = (player.Field.MapElements.OfType<Obstacle>().First(), player.Field.Castle!);
        // For an obstacle, the upgrade means its removal, so it has no higher level to check but
        // has to vanish from the map.
        stone.StartUpgrade();
        castle.StartUpgrade();
        session.SaveUser(player);
        // Adding both remaining times puts the clock past the end of either work, whichever takes
        // longer.
        using var clock = new TestClock(DateTime.UtcNow + castle.GetRemainingBuildTime() + stone.GetRemainingBuildTime());
        session.IsInitialized = session.IsFinishedBuildMainUI = session.IsLoadedOnce = false;
        session.StartNormalGame();
        WaitUntil(() => session.IsFinishedBuildMainUI && !Loader.IsLoading);
        var (town, gems) = (Player.Instance!.Field, Player.Instance.Resources.Gems!.Amount);
        Assert.Null(town.GetMapElement(stone.MapPosition));
        // `player` is still the object from before the restart, so it holds the old balance.
        // Removing the obstacle has to bring at least one gem.
        Assert.InRange(gems, player.Resources.Gems!.Amount + 1, int.MaxValue);
        Assert.Equal((castle.Level + 1, BuildingState.Normal), (town.Castle!.Level, town.Castle.GetBuildingState()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Building_and_production_continue_after_the_clock_is_set_back(bool isSetBackInTheGame)
    {
        var now = DateTime.UtcNow;
        var player = Player.Instance!;
        TimeSpan work;
        // The upgrade starts while the clock is a day ahead. Once the clock is back, the start of
        // the work lies in the future.
        using (new TestClock(now.AddDays(1)))
        {
            var castle = player.Field.Castle!;
            castle.StartUpgrade();
            work = castle.GetCompleteSpan();
            // An empty store makes sure that whatever is found at the end was produced after the
            // clock had been set back.
            GetMine(player).StoredResource.Clear();
            Step(0.1f);
            session.SaveUser(player);
        }
        using var clock = new TestClock(now);
        // The correction has to work in both places: in the running game, which notices the change
        // in its next step, and while a saved record is loaded.
        if (isSetBackInTheGame)
            Step(0.1f);
        else
            player = session.LoadUser();
        // The work starts over with its full duration, but the lost day isn't added. For work of
        // two hours, two hours remain, not 26.
        Assert.Equal(work, player.Field.Castle!.GetRemainingBuildTime());
        clock.UtcNow = now.AddHours(1);
        Assert.InRange(GetMine(player).StoredResource.Amount, 1, int.MaxValue);

        // The player is a parameter because the variable may refer to the loaded record by now,
        // whose mine is a different object.
        static ResourceProduceBuilding GetMine(Player player) => player.Field.MapElements.OfType<ResourceProduceBuilding>().First();
    }

    [Fact]
    public void Several_errors_end_the_session_once_and_show_one_message()
    {
        var cleanups = 0;
        session.ReStartGameObservers += () => cleanups++;
        // Both errors arrive before the game advances, so the second meets a session that is
        // already ending. It must neither repeat the cleanup nor add a second message.
        session.ShowRestartDialog("情報", "一つ目", native: false, isMaint: false);
        session.ShowRestartDialog("情報", "二つ目", native: false, isMaint: false);
        Step(1);
        Assert.Equal((1, false, true), (cleanups, session.IsInitialized, session.IsVisibledRestartDialog));
        Assert.Null(session.FieldObject);
        // Apart from the backdrop, the message is the only view left, so the windows of the ended
        // session are closed as well.
        Assert.IsType<MessageBoxUIView>(Assert.Single(GUIView.CreatedViews, static view => view is not BackdropUIView));
    }

    [Fact]
    public void Restart_dialog_opens_even_if_cleanup_handlers_throw()
    {
        var cleanups = 0;
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        // Two handlers fail on purpose, one when the settings window closes and one in the
        // cleanup. The counting handler is registered after the failing one, so it proves that the
        // remaining handlers still run.
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.CloseObservers += static () => throw new InvalidOperationException();
        session.ReStartGameObservers += static () => throw new InvalidOperationException();
        session.ReStartGameObservers += () => cleanups++;
        session.ShowRestartDialog("情報", "一つ目", native: false, isMaint: false);
        Step(1);
        Assert.Equal((1, false, true), (cleanups, session.IsInitialized, session.IsVisibledRestartDialog));
        Assert.IsType<MessageBoxUIView>(Assert.Single(GUIView.CreatedViews, static view => view is not BackdropUIView));
    }

    [Theory]
    [InlineData("https://tovari.example", true)]
    [InlineData("", false)]
    public void Maintenance_message_links_to_the_official_site_if_there_is_one(string site, bool isShown)
    {
        ServerInfo.Settings.OfficialSite = site;
        session.ShowRestartDialog("メンテナンス", "正午まで閉じています", native: false, isMaint: true);
        Step(1);
        Assert.Equal("正午まで閉じています", GetText("MaintText"));
        // The button to the site belongs to a controller of its own, which exists only if the
        // settings name a site.
        Assert.Equal(isShown, Scene.Find("MaintButtonController") != null);
    }

    [Fact]
    public void Quitting_with_the_settings_window_open_saves_the_settings()
    {
        var before = Player.Instance!.Settings.BuildModeUnit;
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        // The click changes the setting in the open window, which is deliberately not closed. The
        // quit hooks have to bring the change into the saved record.
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.OnBuildModeUnitClicked();
        World.CallQuitHooks();
        Assert.Equal(!before, session.LoadUser().Settings.BuildModeUnit);
    }

    [Fact]
    public void Game_can_be_restarted_with_the_current_record()
    {
        var (player, starts) = (Player.Instance, 0);
        session.ForceStartGame(() => starts++);
        WaitUntil(() => starts > 0 && !Loader.IsLoading);
        // The restart rebuilds the town around the player in memory. Loading the record would have
        // produced another object.
        Assert.Same(player, Player.Instance);
        Assert.Same(player!.Field, session.Field);
    }

    [Fact]
    public void Play_time_counts_started_seconds_but_not_time_asleep()
    {
        var counter = session.SceneObject.GetComponent<PlayTimeCounter>()!;
        // The session's own counter was started with the real clock. It is replaced so that the
        // new one measures with the test clock from its first activation.
        counter.Deactivate();
        Scene.Destroy(counter);
        Step(0.1f);
        using var clock = new TestClock(new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc));
        counter = session.SceneObject.AddComponent<PlayTimeCounter>();
        var key = QuestConditionMaster.CalculateConditionId(QuestConditionType.PlayTime);
        var quests = Player.Instance!.QuestData;
        var before = quests.GetGlobalCount(key);
        var counts = new List<int>();
        foreach (var seconds in (int[])[0, 1, 1, 1, -3600, 1])
        {
            clock.UtcNow = clock.UtcNow.AddSeconds(seconds);
            counter.ActivateOnce();
            counts.Add(quests.GetGlobalCount(key) - before);
        }
        // A second counts as soon as it begins, so after one second the count is 2, and after
        // three it is 4. Setting the clock back by an hour takes nothing away but starts a new
        // measurement, in which the next second again adds 2, giving 6.
        Assert.Equal([0, 2, 3, 4, 4, 6], counts);

        // The device sleeps for eight hours, which don't count as play time.
        clock.UtcNow = clock.UtcNow.AddHours(8);
        // Pausing and resuming mark the sleep. Without them, the counter couldn't tell the eight
        // hours from time spent playing.
        World.SetPaused(true);
        World.SetPaused(false);
        counter.ActivateOnce();
        Assert.Equal(6, quests.GetGlobalCount(key) - before);
    }

    [Theory]
    [InlineData(0.25)]
    [InlineData(0.5)]
    [InlineData(2)]
    public void Play_time_is_independent_of_the_update_interval(double secondsPerTick)
    {
        var counter = session.SceneObject.GetComponent<PlayTimeCounter>()!;
        counter.Deactivate();
        using var clock = new TestClock(new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc));
        var (quests, key) = (Player.Instance!.QuestData, QuestConditionMaster.CalculateConditionId(QuestConditionType.PlayTime));
        // The first activation sets the start of the measurement, so the count for comparison is
        // read after it.
        counter.ActivateOnce();
        var before = quests.GetGlobalCount(key);
        // Sums of these intervals are exact in binary, so the loop reaches 60 seconds without a
        // rounding error, after 240, 120 or 30 ticks.
        for (var played = 0.0; played < 60; played += secondsPerTick)
        {
            clock.UtcNow = clock.UtcNow.AddSeconds(secondsPerTick);
            counter.ActivateOnce();
        }
        // The second that has just begun makes the count slightly larger than the time played. If
        // it were added again in each tick, short intervals would leave this range.
        Assert.InRange(quests.GetGlobalCount(key) - before, 60, 62);
    }

    private void AnswerRestartDialog()
    {
        // Confirming can end the session or, if saving fails, open the dialog again. The following
        // second gives either result time to appear, so callers can check it directly.
        Click<MessageBoxUIView>("OkButton");
        Step(1);
    }

    /// <summary>
    /// Records how often and at which time the session executes it, and can be told to refuse. It
    /// leaves the player unchanged.
    /// </summary>
    private class CountingCommand : PlayerCommand
    {
        public int RunCount { get; private set; }

        public DateTime ExecutionTime { get; private set; }

        public string? ErrorMessage { get; init; }

        /// <summary>
        /// Marks the player as modified, so executing this command leads to a save even though it
        /// changes nothing itself.
        /// </summary>
        public bool IsModifiedPlayer => true;

        public DateTime CommandTime { get; set; }

        public void Execute(Player player)
        {
            // The refusal comes before the counting, so a refused command doesn't count as a run.
            if (ErrorMessage != null)
                throw new VokCommonException(ErrorMessage);
            RunCount++;
            // Takes the time that the game's time service reports during the execution, which in a
            // battle with fixed time is the start of the battle.
            ExecutionTime = TimeService.CommandTime;
        }
    }
}
