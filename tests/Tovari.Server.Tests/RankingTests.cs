/*
 * Checks the rankings of score events, raids, seasons and clear times: who appears in them, which
 * prizes follow, and how much work an answer costs the server. Fight plays a whole battle in the
 * simulator and reports it like the game, and RunReplay computes a score again from a saved
 * replay. The tests of speed write 100,000 entries straight into the server's state and let
 * Measure compare the answer with a sort of the same size. The constructor starts a new server
 * with two simulated players for each test, so small rankings have three rows.
 */
using Velmora.RaidBossEvent;

namespace Tovari.Server;

public sealed class RankingTests : IDisposable
{
    private const int EventId = 3001;

    // A long period, because moving the clock to the end of an event would otherwise run thousands of tournaments.
    private readonly GameServer server = new(simulatedPlayers: 2) { TournamentRoundDuration = TimeSpan.FromDays(5000) };
    /// <summary>
    /// The only real player. Its PlayerRecord is the client's copy of the record, while
    /// Account.Player is the record that the server keeps.
    /// </summary>
    private readonly TestClient player;

    public RankingTests()
    {
        player = new TestClient(server, "アオイ");
        // Sets the size of the teams, which limits the number of cards that earn a bonus in score events.
        player.PlayerRecord.Field.InitializeCommonContext(player.PlayerRecord, false, player.PlayerRecord.MapElementMasterType);
    }

    /// <summary>
    /// Closes the client before the server that it is connected to.
    /// </summary>
    public void Dispose()
    {
        player.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Completed_score_event_course_is_ranked_and_its_battles_can_be_replayed()
    {
        var record = player.SendRequest(new ScoreEventGetPlayerCommand(EventId));
        var start = new ScoreEventStartCourseCommand(EventId, ScoreEventCourseRank.C, 7);
        player.SendRequest(start);
        // Starts the course in the client's record at the time that the command carried to the
        // server. With another time the two serialized records compared below would differ. The
        // default is restored afterwards, so that later steps don't run at this fixed time.
        TimeService.CommandTime = start.CommandTime;
        record.StartCourse(ScoreEventCourseRank.C, 7);
        TimeService.CommandTime = default;
        // Fight reports each battle to the server, and ProcessBattleResult enters the same result
        // in the client's record, which moves it on to the next story. The loop ends when the
        // course has none left.
        while (record.GetCurrentStory() is { } story)
            record.ProcessBattleResult(player.PlayerRecord, story.Id, Fight(story.Id, record.CurrentCourseResult!.RngSeed).BattleResult);

        Assert.True(record.HighEventPoint > 0);
        Assert.Equal(Make.SerializeToString(record), Make.SerializeToString(player.SendRequest(new ScoreEventGetPlayerCommand(EventId))));
        Assert.Contains(player.SendRequest(new GetDirectMessagesCommand()), static letter => letter is SupportMessage { Title: "大鍋杯 腕くらべ 報酬" });

        ScoreEventRankingData ranking = null!;
        // Asks again after each second of server time until both simulated players have finished a
        // course. The last answer stays in the variable for the checks below.
        server.PassTimeUntil(() => (ranking = player.SendRequest(new ScoreEventGetRankingDataCommand { EventId = EventId })!).Rankers is { Length: 3 } rows
            && rows.All(static row => row.CourseResultId > 0), "The simulated players didn't play");
        Assert.Equal(("アオイ", record.TotalEventPoint), (ranking.Myself!.UserName, ranking.Myself.Score));
        Assert.Equal([1, 2, 3], ranking.Rankers!.OrderByDescending(static row => row.Score).Select(static row => row.Rank));
        // The player has no friends here, so this ranking contains only his own row.
        Assert.Single(player.SendRequest(new ScoreEventGetRankingDataCommand { EventId = EventId, FocusType = ScoreEventRankingFocusType.Friends })!.Rankers!);

        foreach (var row in ranking.Rankers!)
        {
            var run = player.SendRequest(new ScoreEventReplayDataCommand { UserId = row.UserId, CourseResultId = row.CourseResultId });
            Assert.Equal(3, run.Details!.Length);
            // Replays the first battle of every row, also those of the simulated players. Equal
            // scores show that the saved inputs and seed are enough to repeat a battle exactly.
            Assert.Equal(run.Details[0].Score, RunReplay(run.Details[0]));
        }
    }

    [Fact]
    public void Score_event_accepts_only_the_next_battle_with_the_right_seed()
    {
        player.SendRequest(new ScoreEventGetPlayerCommand(EventId));
        // No course has been started yet, so there is no battle to fight.
        Assert.ThrowsAny<Exception>(() => Fight(30011, 7));
        player.SendRequest(new ScoreEventStartCourseCommand(EventId, ScoreEventCourseRank.C, 7));
        // The course runs with seed 7 and begins with stage 30011. A battle with seed 8, a battle
        // in stage 30012 and a second start are all refused, and none of them may leave a stage
        // result.
        Assert.ThrowsAny<Exception>(() => Fight(30011, 8));
        Assert.ThrowsAny<Exception>(() => Fight(30012, 7));
        Assert.ThrowsAny<Exception>(() => player.SendRequest(new ScoreEventStartCourseCommand(EventId, ScoreEventCourseRank.C, 7)));
        Assert.Empty(player.SendRequest(new ScoreEventGetPlayerCommand(EventId)).CurrentCourseResult!.StageResults);
    }

    [Fact]
    public void Leaving_a_score_event_battle_requires_another_payment_to_continue()
    {
        player.SendRequest(new ScoreEventGetPlayerCommand(EventId));
        player.SendRequest(new ScoreEventStartCourseCommand(EventId, ScoreEventCourseRank.C, 7));
        // Asking for the resources of a stage counts as entering the battle. No report follows, so
        // to the server it looks as if the player had left.
        player.SendRequest(new GetCampaignResourcesAndReinforceUnitsCommand(30011));

        Assert.True(player.SendRequest(new ScoreEventGetPlayerCommand(EventId)).CurrentCourseResult!.IsNeedContinue);
        player.SendRequest(new ScoreEventContinueCourseCommand(EventId));
        Assert.Equal(1, player.SendRequest(new ScoreEventGetPlayerCommand(EventId)).ChallengeResource.Amount);
    }

    [Fact]
    public void Score_ranking_of_100000_players_is_returned_quickly()
    {
        server.RunOnServer(() =>
        {
            // Fills in scores only, without creating accounts. The products wrap around at the
            // prime 1,000,003, which gives 100,000 different scores in mixed order: i = 126 gives
            // 997,794 and i = 127 gives 5,710.
            for (var i = 1; i <= 100_000; i++)
                server.GetState<ScoreBook>().GetScore(EventId, 1_000_000 + i).Total = (i * 7919L) % 1_000_003;
            server.GetState<ScoreBook>().GetScore(EventId, player.PlayerRecord.Id).Total = 1000;
        });
        ScoreEventRankingData ranking = null!;
        var sorts = Measure(() => ranking = player.SendRequest(new ScoreEventGetRankingDataCommand { EventId = EventId })!);

        Assert.InRange(sorts, 0, 10);
        // Only the best 100 are returned. The player isn't among them, so his index is -1 and the
        // next border to reach is rank 100.
        Assert.Equal((100, -1, 100), (ranking.Rankers!.Length, ranking.MyRankerIndex, ranking.NextBorder!.Rank));
        // At most 999 of the different scores can be below his 1000, so at least 99,000 players
        // are ahead of him.
        Assert.InRange(ranking.Myself!.Rank, 99_000, 100_001);
        Assert.True(ranking.Rankers.Zip(ranking.Rankers.Skip(1)).All(static pair => pair.First.Score >= pair.Second.Score));
    }

    [Fact]
    public void Season_raid_and_clear_time_rankings_of_100000_players_are_returned_quickly()
    {
        var raid = RaidBossEventMaster.GetCurrent()!.Id;
        player.SendRequest(new GetCurrentTournamentDataCommand());
        server.RunOnServer(() =>
        {
            // Replaces the entries of this raid and of stage 101 by new, empty ones before the
            // loop fills them.
            var points = server.GetState<RaidBossBook>().Points[raid] = [];
            var times = server.GetState<ClearTimeBook>().Stages[101] = [];
            for (var i = 1; i <= 100_000; i++)
            {
                // With only 50 different rates, 2,000 players share each of them, so this ranking
                // has to cope with many ties. The clear times below repeat too, as there are at
                // most 9,001 of them.
                server.GetState<TournamentBook>().Contestants.Add(1_000_000 + i, new() { UserId = 1_000_000 + i, Rate = i % 50 });
                points.Add(1_000_000 + i, (i * 7919L) % 1_000_003);
                times.Add(1_000_000 + i, new(i * 7919 % 9001, i));
            }
        });

        Assert.InRange(Measure(() => player.SendRequest(new GetTournamentSeasonRankingHeaderCommand(0))), 0, 10);
        Assert.InRange(Measure(() => player.SendRequest(new GetTournamentSeasonRankingPageCommand(0, 0))), 0, 10);
        Assert.InRange(Measure(() => player.SendRequest(new GetRaidBossEventRankingCommand { EventId = raid })), 0, 10);
        Assert.InRange(Measure(() => player.SendRequest(new GetStageClearTimeRankingDataCommand(101, 0))), 0, 10);
    }

    [Fact]
    public void Best_player_of_a_score_event_receives_a_prize_after_it_ends()
    {
        var chapter = Master<ScoreEventStoryChapter>.Get(EventId);
        server.RunOnServer(() => server.GetState<ScoreBook>().GetScore(EventId, player.PlayerRecord.Id).Total = 5);
        // Goes past the end of the event and the time for adding up the results. The prize is then
        // sent by the server's own timed work, which PassTimeUntil lets run.
        server.MoveClock(chapter.EndDate - DateTime.UtcNow + chapter.AggregateTimeSpan);

        server.PassTimeUntil(() => player.SendRequest(new GetDirectMessagesCommand()).OfType<SupportMessage>().Any(static letter => letter.Message!.Contains("1位")), "The best player received no prize");
    }

    [Fact]
    public void Simulated_players_start_no_course_after_the_score_event_ends()
    {
        server.MoveClock(Master<ScoreEventStoryChapter>.Get(EventId).EndDate - DateTime.UtcNow);
        player.SendRequest(new ScoreEventGetPlayerCommand(EventId));

        // Waits until the server has handled the queued actions of all simulated players.
        server.RunOnServer(static () => { });
        // Runs the checks on the server's thread, because they read records that the simulated
        // players' actions change there.
        server.RunOnServer(() => Assert.All(server.Accounts.All.Where(static account => account.IsSimulated),
            static rival => Assert.Null(rival.Player.GetScoreEvent(EventId).CurrentCourseResult)));
    }

    [Fact]
    public void Fastest_victory_appears_in_the_clear_time_ranking_and_earns_a_prize()
    {
        // The player leaves the first battle early. Its time must not count, because he has won only some of the stars.
        Assert.InRange(Fight(101, 1, duration: 3800).BattleResult.CurrentStars, 1, 2);
        var battle = Fight(101, 1);
        var ranking = player.SendRequest(new GetStageClearTimeRankingDataCommand(101, 0))!;

        Assert.Equal(3, battle.BattleResult.CurrentStars);
        Assert.Equal((player.PlayerRecord.Id, battle.BattleResult.BattleEndTime), (ranking.Myself!.UserId, ranking.Myself.ClearTime));
        Assert.Equal(1, player.SendRequest(new GetReplayCommand(ranking.Myself.ReplayId, player.PlayerRecord.Id)).Replay!.VerInfo.rngSeed);
        // Nobody has won stage 102, so its ranking has no rows at all.
        Assert.Null(player.SendRequest(new GetStageClearTimeRankingDataCommand(102, 0))!.Rankers);

        var again = Fight(101, 2).BattleResult.BattleEndTime;
        // A later victory replaces the time only if it is faster, so the ranking keeps the smaller
        // of the two.
        Assert.Equal(Math.Min(again, battle.BattleResult.BattleEndTime), player.SendRequest(new GetStageClearTimeRankingDataCommand(101, 0))!.Myself!.ClearTime);

        // Skips the end of the ranking period, as if the server had been off then. It must still send the prizes.
        server.MoveClock(TimeSpan.FromDays(8));
        server.PassTimeUntil(() => player.SendRequest(new GetDirectMessagesCommand()).Any(static letter => letter is SupportMessage { Title: "クリアタイムランキング 報酬" }), "The fastest player received no prize");
    }

    [Fact]
    public void Next_stage_of_the_main_story_is_new_until_the_player_attacks_it()
    {
        Fight(101, 1);
        Assert.Equal([102], GetNewStages());
        // Leaving after 50 frames earns no star and wins nothing, but the attack alone is enough
        // to take the stage off the list.
        Assert.Equal(0, Fight(102, 1, duration: 50).BattleResult.CurrentStars);
        Assert.Empty(GetNewStages());

        // Keeps only the stages found in SinglePlayerData, because the answer can also contain
        // others, such as side stages.
        IEnumerable<int> GetNewStages() => player.SendRequest(new GetNotPlayStageListCommand()).Where(SinglePlayerData.Instance.CachedStages.ContainsKey);
    }

    [Fact]
    public void Side_stage_is_still_new_after_its_announcement()
    {
        var record = player.Account.Player;
        var type = record.Cards.Select(static card => card.Type).First(SideStoryData.HasSideStory);
        var stages = SideStoryData.GetAreaOf(type)!.Stages;
        // Prepares the second side stage: the player has once owned the next form of the card, and
        // the first stage has a result.
        record.GotCardTypeIdList.Add(type.NextCardType()!.Id);
        record.StageResults.UpdateResult(stages[0].id, new(1, 1000), TimeService.UtcNow);
        player.SendRequest(new UpdateOpenedSideStageCommand([stages[1].id]));
        Assert.Contains(stages[1].id, player.SendRequest(new GetNotPlayStageListCommand()));
    }

    /// <summary>
    /// Returns the CPU time that the server needs for an answer, as a multiple of the time that it needs to sort 100,000 scores. So the
    /// result doesn't depend on the speed and the load of the machine.
    /// </summary>
    private double Measure(Action request)
    {
        var scores = Enumerable.Range(1, 100_000).Select(static i => i * 7919L % 1_000_003).ToArray();
        // Sorts a fresh copy each time, because Array.Sort works in place and later runs would
        // otherwise get numbers that are already in order. If the sort takes 4 ms and the answer
        // 10 ms, the result is 2.5.
        return MeasureMinMilliseconds(request) / MeasureMinMilliseconds(() => server.RunOnServer(() => Array.Sort((long[])scores.Clone())));
    }

    /// <summary>
    /// Returns the CPU time of the server's thread during the work: the minimum of ten runs, because other programs can slow some of them down.
    /// </summary>
    private double MeasureMinMilliseconds(Action work) => Enumerable.Range(0, 10).Min(_ =>
    {
        var (before, after) = (0.0, 0.0);
        // Reads the clock on the server's thread before and after the work. What the client does
        // meanwhile on its own thread, such as reading the answer, isn't counted.
        server.RunOnServer(() => before = CpuClock.ThreadMilliseconds);
        work();
        server.RunOnServer(() => after = CpuClock.ThreadMilliseconds);
        return after - before;
    });

    /// <summary>Fights a stage and reports the result, as the game does.</summary>
    /// <param name="runSeed">Seed for the battle; in a score event, the seed of the course, to which the stage's position is added.</param>
    /// <param name="duration">The time at which the player leaves the battle, in frames.</param>
    private BattlePlayer Fight(int stageId, int runSeed, int duration = BattleStatus.MATCH_DURATION)
    {
        var stage = AllStoryData.GetStageById(stageId);
        // Has to come before the report, since it tells the server that the battle begins.
        var resources = player.SendRequest(new GetCampaignResourcesAndReinforceUnitsCommand(stageId)).Resources!;
        // Gives each battle of a course its own seed: a course with seed 7 uses 9 in a stage whose
        // subId is 2. Other stages use the seed unchanged.
        var (start, seed) = (DateTime.UtcNow, stage.stageCategory == CampaignData.StageCategory.ScoreEvent ? runSeed + stage.subId : runSeed);
        BattlePlayer battle = null!;
        // Fights with a copy of the server's record, made by writing and reading it. So the
        // simulation can change its player freely, and the server's record changes only through
        // the report.
        server.RunOnServer(() => battle = BattleSimulator.Fight(SavedRecord.Read(SavedRecord.Write(player.Account.Player)), stage, resources, seed, start, CreateInputs).Battle);
        // A battle can be over before the player would leave, so the earlier of the two times is
        // recorded as its end.
        battle.EventRecorder.SetFinalGameTime(Math.Min(battle.Scheduler.GameTime, duration));
        var report = new ReportCampaignResultCommand(new ReportCampaignResultCommand.Arguments
        {
            StageNum = stageId, StarNum = battle.BattleResult.CurrentStars, BattleResult = battle.BattleResult.GetCloneForBattle(),
            EventRecorder = battle.EventRecorder, RngSeed = seed, BattleStartTime = start,
        });
        player.SendRequest(report);
        // Taken after the first report has been paid. The second one must leave the record exactly
        // like this.
        var record = SavedRecord.Write(player.Account.Player);
        // A repeated report must not pay anything.
        player.SendRequest(report);
        Assert.Equal(record, SavedRecord.Write(player.Account.Player));
        return battle;

        // Called by the simulator once the field is ready. The end is set in the inputs already
        // here, so that the simulated battle stops at the given duration too.
        EventRecorder CreateInputs(Field field, Player attacker)
        {
            var inputs = SimulatedAttack.CreateInputs(field, attacker);
            inputs.SetFinalGameTime(duration);
            return inputs;
        }
    }

    /// <summary>Runs a replay, as the game does.</summary>
    /// <returns>The final score.</returns>
    private long RunReplay(ScoreEventReplayDetailData battle)
    {
        var (replay, stage) = (player.SendRequest(new GetReplayCommand(battle.ReplayId, 0)).Replay!, AllStoryData.GetStageById(battle.StageId));
        var (attacker, defender) = (replay.AttackingPlayer!, replay.AttackedPlayer!);
        attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
        attacker.SelectedTeamIndex = replay.SelectedTeam;
        defender.Field.InitializeCommonContext(defender, true, AllStoryData.GetMapElementMasterTypeByStageId(stage.id));
        var battlePlayer = BattlePlayer.Create(defender.Field, attacker, replay.EventRecorder!, replay.VerInfo.rngSeed, BattleMode.Single, null, default);
        // Sets up the score event for this stage, which has to be done before the battle starts,
        // as its result is the event's damage score.
        defender.Field.InitializeScoreEventContext(stage.areaId, stage.subId);
        battlePlayer.BattleStatus.StartBattle();
        // Stops also when the scheduler has run out, since a player may have left before the
        // battle was decided.
        while (!battlePlayer.BattleStatus.IsBattleOver && !battlePlayer.Scheduler.IsOver)
            battlePlayer.LogicUpdate();
        var result = battlePlayer.BattleResult;
        // Adds the bonus for destroyed buildings, which depends on the rank of the course, because
        // the result of the battle holds only the score for damage.
        return result.TotalDamageScore + Master<ScoreEventStoryChapter>.Get(EventId).ScoreBonusSetting.CalculateBuildingBonusScore(
            Master<ScoreEventStoryChapter>.Get(EventId).GetCourseRankByStageSubId(stage.subId), result.TotalDamageScore, result.DestroyedTimes);
    }
}
