using System.Collections;
using Velmora;

namespace Tovari;

/// <summary>Tests a whole session with the game's own content, but without a window of the operating system.</summary>
[Collection("Clock")]
public sealed class SessionTests : SessionTest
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
        // A new player has resources to collect from the beginning.
        Assert.All(session.CreateSamplePlayer().Field.MapElements.OfType<ResourceProduceBuilding>(), static producer => Assert.True(producer.StoredResource.Amount > 0));
    }

    [Fact]
    public void Whoever_left_the_tutorial_early_is_led_home_through_the_rest_of_it()
    {
        var player = Player.Instance!;
        player.TutorialData.CurrentStep = default;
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
        Assert.Equal((1, command.CommandTime), (command.Runs, command.TimeOfRules));

        (session.NeedFixedTime, session.BattleStartTime) = (true, new DateTime(2020, 1, 2, 3, 4, 5, DateTimeKind.Utc));
        var now = TimeService.CommandTime;
        session.ExecutePlayerCommand(command, localOnly: false);
        Assert.Equal((session.BattleStartTime, now), (command.TimeOfRules, TimeService.CommandTime));
        // The fixed time doesn't apply in the first lessons of the tutorial.
        Player.Instance!.TutorialData.CurrentStep = default;
        Assert.NotEqual(session.BattleStartTime, session.GetCommandTime());
        Player.Instance.TutorialData.CurrentStep = TutorialStep.END;

        session.currentMode = GameMode.VISITOR;
        session.ExecutePlayerCommandIfAllowed(command);
        Assert.Equal(2, command.Runs);
    }

    [Fact]
    public void Events_go_on_while_the_machine_of_a_lone_player_sleeps()
    {
        session.CurrentServerTime = DateTime.UtcNow.AddHours(-8);
        World.Current.SetPaused(true);
        World.Current.SetPaused(false);
        Assert.Equal(DateTime.UtcNow, TimeService.GetCurrentServerTime(), TimeSpan.FromMinutes(1));
    }

    [Fact]
    public void A_refused_change_is_told_to_the_player_and_stops_whoever_asked()
    {
        Assert.Throws<VokCommonException>(() => session.ExecutePlayerCommandIfAllowed(new Note { Refusal = "倉庫がいっぱいです" }));
        Step(0.1f);
        Assert.Contains(GUIView.CreatedViews, view => view is MessageBoxUIView);
    }

    [Fact]
    public void A_map_of_the_tutorial_never_takes_the_place_of_the_players_record()
    {
        var (player, source) = (Player.Instance!, FileUtils.TextAssetSource);
        FileUtils.TextAssetSource = _ => source(AllStoryData.StageIdToFilename(101));
        session.LoadBackedUpTutorialUser(1);
        FileUtils.TextAssetSource = source;
        Assert.NotSame(player, Player.Instance);
        player.Name = "自分";
        session.ForceSaveAll();
        session.SaveUser(Player.Instance!);
        Assert.Equal("自分", session.LoadUser().Name);

        session.SendAdvanceTutorialStepCommand();
        Assert.Same(player, Player.Instance);
    }

    [Fact]
    public void Whoever_puts_the_game_aside_finds_all_of_it_though_it_never_comes_back()
    {
        Player.Instance!.Name = "中断";
        World.SetPaused(true);
        Assert.Equal("中断", session.LoadUser().Name);
    }

    [Fact]
    public void A_record_that_cannot_be_read_is_kept_beside_the_new_one()
    {
        session.SaveUser(Player.Instance!);
        var filename = Assert.Single(GameLogicComponent.userFilenames, static filename => FileUtils.Exists(filename));
        File.WriteAllText(FileUtils.GetFullFilename(filename), "torn");
        Assert.Equal(TutorialStep.OPENING, session.LoadUser().TutorialData.CurrentStep);
        Assert.Equal((false, true), (FileUtils.Exists(filename), FileUtils.Exists(filename + ".unreadable")));
    }

    /// <summary>For example records of a newer version, if a player goes back to this version and later returns to the newer one.</summary>
    [Fact]
    public void A_record_that_was_set_aside_can_be_put_back_whatever_was_played_since()
    {
        var folder = new DirectoryInfo(FileUtils.GetDocumentsFolder());
        foreach (var name in new[] { "一番", "二番" })
        {
            Player.Instance!.Name = name;
            session.SaveUser(Player.Instance);
            FileUtils.SetAside(GameLogicComponent.userFilenames);
        }
        Player.Instance!.Name = "三番";
        session.SaveUser(Player.Instance);

        foreach (var file in folder.GetFiles("*.unreadable"))
            file.MoveTo(Path.ChangeExtension(file.FullName, null), overwrite: true);
        Assert.Equal("一番", session.LoadUser().Name);
    }

    [Fact]
    public void Whoever_lost_his_record_reads_so_before_the_game_goes_on()
    {
        session.SaveUser(Player.Instance!);
        File.WriteAllText(FileUtils.GetFullFilename(GameLogicComponent.userFilenames[0]), "torn");
        session.IsInitialized = session.IsStartInterrupted = session.IsLoadedOnce = false;
        session.StartNormalGame();
        Step(1);
        Assert.Equal((true, false), (DialogManager.Instance.IsDisplay, session.IsStartInterrupted));
        DialogManager.Instance.OnSubmit();
        // The tutorial begins.
        Assert.Equal((false, true), (DialogManager.Instance.IsDisplay, session.IsStartInterrupted));
    }

    [Fact]
    public void An_older_record_counts_when_the_newer_ones_cannot_be_read()
    {
        Player.Instance!.Name = "三つ前";
        session.SaveUser(Player.Instance);
        // Undamaged files whose content isn't a record.
        FileUtils.SaveLatestFile(GameLogicComponent.userFilenames, [1, 2, 3]);
        FileUtils.SaveLatestFile(GameLogicComponent.userFilenames, [1, 2, 3]);
        Assert.Equal("三つ前", session.LoadUser().Name);
    }

    [Fact]
    public void A_record_without_a_town_gives_way_to_the_one_before()
    {
        Player.Instance!.Name = "一つ前";
        session.SaveUser(Player.Instance);
        session.SaveUser(new Player(1, "壊れた", fillField: false) { Name = "壊れた" });
        Assert.Equal("壊れた", session.LoadUser().Name);

        session.IsInitialized = session.IsFinishedBuildMainUI = session.IsLoadedOnce = false;
        session.StartNormalGame();
        WaitUntil(() => session.IsFinishedBuildMainUI && !Loader.IsLoading);
        Assert.Equal("一つ前", Player.Instance!.Name);
        Assert.Same(Player.Instance.Field, session.Field);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whatever_fails_on_the_way_to_another_town_leads_home(bool isBesideTheWay)
    {
        session.TargetPlayer = session.LoadStagePlayer(101);
        session.TransitionToMode(GameMode.VISITOR, false, null, null, () =>
        {
            if (!isBesideTheWay)
                throw new VokCommonException("道がない");
            session.StartPartOfTransition(BreakDown());
        }, null);
        // The other base may still be loading when the message appears, but the loading screen must close.
        WaitUntil(static () => !Loader.IsLoading && GUIView.CreatedViews.Any(static view => view is MessageBoxUIView));
        Click<MessageBoxUIView>("OkButton");
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Same(Player.Instance!.Field, session.Field);

        static IEnumerator BreakDown()
        {
            yield return null;
            throw new VokCommonException("道がない");
        }
    }

    [Theory]
    [InlineData(17, GameMode.BUILD, false)]
    [InlineData(18, GameMode.BUILD, true)]
    [InlineData(23, GameMode.VISITOR, true)]
    [InlineData(20, GameMode.BATTLE, false)]
    public void Towns_lie_in_evening_light_while_crickets_sing_there(int hour, GameMode mode, bool isDim)
    {
        using var clock = new TestClock(new DateTime(2026, 10, 5, hour, 30, 0, DateTimeKind.Local).ToUniversalTime());
        session.currentMode = mode;
        Step(5);
        Assert.Equal(isDim, GameEnvironment.GetMainCamera()!.Light != Color.White);
        Assert.Equal(hour >= 18, SoundManager.TownMusic == BGMClips.FieldEvening);
    }

    [Fact]
    public void The_light_changes_slowly_for_who_plays_on_past_the_hour()
    {
        using var clock = new TestClock(new DateTime(2026, 10, 5, 17, 59, 0, DateTimeKind.Local).ToUniversalTime());
        session.currentMode = GameMode.BUILD;
        Step(5);
        clock.UtcNow += TimeSpan.FromMinutes(1);
        Step(1);
        var soon = GameEnvironment.GetMainCamera()!.Light.B;
        Step(5);
        Assert.InRange(soon, GameEnvironment.GetMainCamera()!.Light.B + 0.1f, 0.99f);
    }

    [Fact]
    public void A_shop_keeps_its_music_when_the_evening_comes()
    {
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
        GUIView.CloseByType<ShopMenuUIView>(true);
        WaitUntil(() => music.Clip?.Name == "evening");
    }

    [Fact]
    public void What_gems_were_paid_for_is_saved_at_once()
    {
        var gems = Player.Instance!.Resources.Gems!;
        gems.AddForFree(10, ResourceChangeReason.CHEAT, "", true, -1);
        session.ExecutePlayerCommand(new Note(), localOnly: false);
        Assert.Equal(gems.Amount, session.LoadUser().Resources.Gems!.Amount);
    }

    [Fact]
    public void What_a_full_disk_refused_is_saved_before_the_game_starts_over()
    {
        var obstacles = GameLogicComponent.userFilenames.Select(static filename => FileUtils.GetFullFilename(filename + ".new")).ToList();
        obstacles.ForEach(static path => Directory.CreateDirectory(path));
        Player.Instance!.Name = "満杯";
        session.ForceSaveAll();
        Step(1);
        AnswerRestartDialog();
        Assert.Equal((true, true), (session.Exists(), session.IsVisibledRestartDialog));

        obstacles.ForEach(Directory.Delete);
        AnswerRestartDialog();
        Assert.False(session.Exists());
        Assert.Equal("満杯", session.LoadUser().Name);
    }

    [Fact]
    public void A_record_that_cannot_be_written_down_is_told_like_a_full_disk()
    {
        Player.Instance!.Settings = null!;
        session.ForceSaveAll();
        Step(1);
        Assert.True(session.IsVisibledRestartDialog);
        // Saving would fail again, so the game restarts without it.
        AnswerRestartDialog();
        Assert.False(session.Exists());
    }

    [Fact]
    public void A_record_whose_town_cannot_be_built_is_set_aside()
    {
        Player.Instance!.Field.MapElements.Remove(Player.Instance.Field.Castle!);
        session.SaveUser(Player.Instance);
        Assert.Null(session.LoadUser().Field.Castle);

        session.IsInitialized = false;
        Assert.True(session.TryStartWithOlderRecord());
        Assert.NotNull(Player.Instance!.Field.Castle);
        // The session has started with this record, so a further failure isn't caused by its file.
        Assert.False(session.TryStartWithOlderRecord());
        Assert.True(FileUtils.Exists(GameLogicComponent.userFilenames[0] + ".unreadable"));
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
        player.NotPlaySideStageIdList = [NewStage];
        player.NotPlaySingleStageId = NewStage;
        player.Tweets.Add(new TweetMessage(player.Id, player.Name, player.Cards[0].Type) { Message = "やあ" });
        var laboratory = (MagicLaboratory)MapElement.InstantiateFromMaster(
            player.Field, MapElement.GetId(MapType.MagicLaboratory, 4, 0), player.Field.Castle!.MapPosition, true, true, false, false)!;
        laboratory.GetSpellBy(SpellLogicType.Heal)!.AddNum();
        var workTime = laboratory.GetSpellBy(SpellLogicType.Heal)!.SpellType.CreateTime;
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
        Assert.Equal((1, 3), (kept.CompletedSpellNum, kept.SpellNum));
        // Spells that are due are completed by the next synchronization.
        using (new TestClock(DateTime.UtcNow + workTime * 0.5))
            kept.Synchronize();
        Assert.Equal((2, 3), (kept.CompletedSpellNum, kept.SpellNum));
    }

    [Fact]
    public void Trees_and_stones_have_grown_while_the_player_was_away()
    {
        var player = Player.Instance!;
        session.SaveUser(player);
        using var clock = new TestClock(DateTime.UtcNow.AddDays(100));
        // Few obstacles grow where many stand already, and sometimes none, so this takes several attempts.
        Assert.Contains(Enumerable.Range(0, 20), _ => session.LoadUser().Field.GetCountByType(MapType.Obstacle) > player.Field.GetCountByType(MapType.Obstacle));
    }

    [Fact]
    public void Work_that_ended_while_the_player_was_away_is_done_when_he_comes_back()
    {
        var player = Player.Instance!;
        var (stone, castle) = (player.Field.MapElements.OfType<Obstacle>().First(), player.Field.Castle!);
        stone.StartUpgrade();
        castle.StartUpgrade();
        session.SaveUser(player);
        using var clock = new TestClock(DateTime.UtcNow + castle.GetRemainingBuildTime() + stone.GetRemainingBuildTime());
        session.IsInitialized = session.IsFinishedBuildMainUI = session.IsLoadedOnce = false;
        session.StartNormalGame();
        WaitUntil(() => session.IsFinishedBuildMainUI && !Loader.IsLoading);
        var (town, gems) = (Player.Instance!.Field, Player.Instance.Resources.Gems!.Amount);
        Assert.Null(town.GetMapElement(stone.MapPosition));
        Assert.InRange(gems, player.Resources.Gems!.Amount + 1, int.MaxValue);
        Assert.Equal((castle.Level + 1, BuildingState.Normal), (town.Castle!.Level, town.Castle.GetBuildingState()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_waits_for_a_clock_that_was_ahead(bool isSetBackInTheGame)
    {
        var now = DateTime.UtcNow;
        var player = Player.Instance!;
        TimeSpan work;
        using (new TestClock(now.AddDays(1)))
        {
            var castle = player.Field.Castle!;
            castle.StartUpgrade();
            work = castle.GetCompleteSpan();
            GetMine(player).StoredResource.Clear();
            Step(0.1f);
            session.SaveUser(player);
        }
        using var clock = new TestClock(now);
        if (isSetBackInTheGame)
            Step(0.1f);
        else
            player = session.LoadUser();
        Assert.Equal(work, player.Field.Castle!.GetRemainingBuildTime());
        clock.UtcNow = now.AddHours(1);
        Assert.InRange(GetMine(player).StoredResource.Amount, 1, int.MaxValue);

        static ResourceProduceBuilding GetMine(Player player) => player.Field.MapElements.OfType<ResourceProduceBuilding>().First();
    }

    [Fact]
    public void An_error_ends_the_session_and_shows_only_its_first_message()
    {
        var cleanups = 0;
        session.ReStartGameObservers += () => cleanups++;
        session.ShowRestartDialog("情報", "一つ目", native: false, isMaint: false);
        session.ShowRestartDialog("情報", "二つ目", native: false, isMaint: false);
        Step(1);
        Assert.Equal((1, false, true), (cleanups, session.IsInitialized, session.IsVisibledRestartDialog));
        Assert.Null(session.FieldObject);
        Assert.IsType<MessageBoxUIView>(Assert.Single(GUIView.CreatedViews, static view => view is not BackdropUIView));
    }

    [Fact]
    public void An_error_is_told_although_others_fail_on_the_way()
    {
        var cleanups = 0;
        new UserSettingsUIAction().Perform();
        Step(0.5f);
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
    public void A_closed_server_says_why_and_shows_the_way_to_its_site(string site, bool isShown)
    {
        ServerInfo.Settings.OfficialSite = site;
        session.ShowRestartDialog("メンテナンス", "正午まで閉じています", native: false, isMaint: true);
        Step(1);
        Assert.Equal("正午まで閉じています", Text("MaintText"));
        Assert.Equal(isShown, Scene.Find("MaintButtonController") != null);
    }

    [Fact]
    public void Settings_are_kept_by_whoever_closes_the_game_over_them()
    {
        var before = Player.Instance!.Settings.BuildModeUnit;
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.OnBuildModeUnitClicked();
        World.Quit();
        Assert.Equal(!before, session.LoadUser().Settings.BuildModeUnit);
    }

    [Fact]
    public void The_game_can_begin_anew_with_the_present_record()
    {
        var (player, starts) = (Player.Instance, 0);
        session.ForceStartGame(() => starts++);
        WaitUntil(() => starts > 0 && !Loader.IsLoading);
        Assert.Same(player, Player.Instance);
        Assert.Same(player!.Field, session.Field);
    }

    [Fact]
    public void Play_time_counts_each_second_when_it_begins()
    {
        var counter = session.SceneObject.GetComponent<PlayTimeCounter>()!;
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
        Assert.Equal([0, 2, 3, 4, 4, 6], counts);

        // The device sleeps for eight hours, which don't count.
        clock.UtcNow = clock.UtcNow.AddHours(8);
        World.SetPaused(true);
        World.SetPaused(false);
        counter.ActivateOnce();
        Assert.Equal(6, quests.GetGlobalCount(key) - before);
    }

    [Theory]
    [InlineData(0.25)]
    [InlineData(0.5)]
    [InlineData(2)]
    public void Play_time_runs_alike_at_every_pace_of_a_replay(double secondsOfTick)
    {
        var counter = session.SceneObject.GetComponent<PlayTimeCounter>()!;
        counter.Deactivate();
        using var clock = new TestClock(new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc));
        var (quests, key) = (Player.Instance!.QuestData, QuestConditionMaster.CalculateConditionId(QuestConditionType.PlayTime));
        counter.ActivateOnce();
        var before = quests.GetGlobalCount(key);
        for (var played = 0.0; played < 60; played += secondsOfTick)
        {
            clock.UtcNow = clock.UtcNow.AddSeconds(secondsOfTick);
            counter.ActivateOnce();
        }
        Assert.InRange(quests.GetGlobalCount(key) - before, 60, 62);
    }

    private void AnswerRestartDialog()
    {
        Click<MessageBoxUIView>("OkButton");
        Step(1);
    }

    private class Note : PlayerCommand
    {
        public int Runs { get; private set; }

        public DateTime TimeOfRules { get; private set; }

        public string? Refusal { get; init; }

        public bool IsModifiedPlayer => true;

        public DateTime CommandTime { get; set; }

        public void Execute(Player player)
        {
            if (Refusal != null)
                throw new VokCommonException(Refusal);
            Runs++;
            TimeOfRules = TimeService.CommandTime;
        }
    }
}
