/*
 * Keeps a score event's state in two places that must change together: the player's own event
 * record, which drives the course, and the ScoreBook, from which rankings and replays are read.
 * BeginBattle flags a battle as running, CountBattle clears the flag and books the result, and
 * GetPlayer treats a flag that is still set as an abandoned battle. CountBattle needs a current
 * run in the player's record. SendRankingPrizes later pays from the same standings that GetRanking
 * displays.
 */
namespace Tovari.Server;

/// <summary>Counts the battles of score events, and sends prizes for points and ranks.</summary>
internal sealed class ScoreCourses(GameServer server)
{
    private ScoreBook Book => server.GetState<ScoreBook>();

    private Replays Replays => new(server);

    /// <summary>Returns the user's record of the event. If he has left a battle, he must pay to continue his run.</summary>
    public ScoreEventPlayer GetPlayer(Account account, int eventId)
    {
        // GetScore adds an empty entry if the user has none; Rank leaves such entries out because
        // their values are 0.
        var (record, score) = (account.Player.GetScoreEvent(eventId), Book.GetScore(eventId, account.Id));
        if (score.IsFighting)
        {
            record.CurrentCourseResult?.MarkAsAbandoned();
            // Cleared here so that one abandoned battle is marked only once, however often the
            // event is opened.
            score.IsFighting = false;
            server.Accounts.Save(account);
            server.Save<ScoreBook>();
        }
        return record;
    }

    /// <summary>Records that a battle has begun, and refuses it if it isn't the next one of the run.</summary>
    public void BeginBattle(Account account, CampaignData.Stage stage)
    {
        // Without a current stage the id is null, which never equals the stage's id, so the battle
        // is refused too.
        if (account.Player.GetScoreEvent(stage.areaId).GetCurrentStory()?.Id != stage.id)
            throw new VokServiceException("This isn't the next stage of the user's run");
        Book.GetScore(stage.areaId, account.Id).IsFighting = true;
        server.Save<ScoreBook>();
    }

    /// <summary>Refuses a battle that isn't the next one of the run or doesn't use the run's random seed.</summary>
    public static void CheckNextBattle(Player attacker, CampaignData.Stage stage, int seed)
    {
        // The order matters: the stage and seed are only compared once a run is known to exist
        // that doesn't wait for a continue.
        if (attacker.GetScoreEvent(stage.areaId) is not { CurrentCourseResult: { IsNeedContinue: false } run } record
            || record.GetCurrentStory()!.Id != stage.id || run.GetRngSeedForStage(stage.subId) != seed)
            throw new VokServiceException("The user has no run that he can continue, or the battle's stage or random seed doesn't match it");
    }

    /// <summary>Counts a battle, and sends a letter for each prize that its points have won.</summary>
    public void CountBattle(Account account, CampaignData.Stage stage, StageBattle battle)
    {
        var (player, result) = (account.Player, battle.Battle.BattleResult);
        var (record, score) = (player.GetScoreEvent(stage.areaId), Book.GetScore(stage.areaId, account.Id));
        // Read before ProcessBattleResult, which can raise the total and end the course, leaving
        // CurrentCourseResult null. The run's points are still needed after that.
        var (run, pointsBefore) = (record.CurrentCourseResult!, record.TotalEventPoint);
        score.IsFighting = false;
        if (record.ProcessBattleResult(player, stage.id, result) is not { } counted)
            return;
        // The client needs these lists to show popups. The server doesn't need them.
        record.NeedPopupPrizes.Clear();
        record.NeedPopupCourseResult.Clear();
        // The book's run starts with the first counted battle, not with the course. Ids count up
        // from 1 across all events, so 0 can stand for no run.
        score.Current ??= new ScoreRun { Id = ++Book.LastRunId, Rank = run.Rank };
        score.Current.Battles.Add(new(stage.id, battle.Battle.Team.CardList.FirstOrDefault()?.Type.Id ?? 0, counted.TotalBattleScore, Replays.Add(battle.CreateReplay())));
        // The total rises after each counted battle, whereas the high score only changes when a
        // run finishes.
        score.Total = record.TotalEventPoint;
        if (record.CurrentCourseResult == null)
            FinishRun(score, run.EventPoint);
        server.Save<ScoreBook>();
        server.Accounts.Save(account);
        if (account.IsSimulated)
            return;
        // Takes the thresholds crossed by this battle. With prizes at 1000, 2000 and 3000 points,
        // going from 1000 to 2500 sends only the one for 2000, as 1000 was reached before.
        foreach (var (points, prizes) in record.Event.PointPrizes.Where(prize => pointsBefore < prize.Key && prize.Key <= record.TotalEventPoint))
            Send(account, record.Event, $"累計{points:#,##0}ptを達成しました。", prizes);
    }

    public void RetireCourse(Account account, int eventId)
    {
        account.Player.GetScoreEvent(eventId).RetireCourse();
        var score = Book.GetScore(eventId, account.Id);
        // Must precede the reset below, because the replay ids are found through the run. The
        // total, high score and best run stay.
        RemoveReplays(score.Current);
        score.Current = null;
        server.Save<ScoreBook>();
    }

    /// <param name="rankedUserIds">Ids of the users to include, such as friends; null for all users.</param>
    public ScoreEventRankingData GetRanking(int eventId, ScoreEventRankingType type, long userId, ICollection<long>? rankedUserIds)
    {
        var scores = Book.GetScores(eventId);
        var standings = Rank(eventId, type, rankedUserIds);
        var ownIndex = standings.FindIndexInTop(userId);
        // Null if the user is already among the top places, or isn't ranked at all.
        var ownPlaceBelowTop = ownIndex < 0 ? standings.Find(userId) : null;
        var lastRankWithBetterPrize = ownPlaceBelowTop == null ? null : GetPrizes(Master<ScoreEventStoryChapter>.Get(eventId), type).GetNextKeyHigh(ownPlaceBelowTop.Value.Rank);
        return new ScoreEventRankingData(
            eventId, [.. standings.TopPlaces.Select(Describe)], ownPlaceBelowTop is { } mine ? Describe(mine) : null, ownIndex,
            lastRankWithBetterPrize is { } rank && standings.GetPlace(rank) is { } next ? Describe(next) : null);

        ScoreEventRankingUserData Describe(Place place)
        {
            var player = server.Accounts.Find(place.UserId)?.Player;
            // The lookup can't fail, since the standings come from the same scores. The run id is
            // 0 while a user has points but no finished run.
            return new(place.Rank, player?.LeaderCard?.Type.Id ?? 0, place.UserId, player?.Name ?? "", place.Value, scores[place.UserId].Best?.Id ?? 0);
        }
    }

    /// <summary>
    /// Only best runs are searched, so a run can no longer be found once a better one has replaced
    /// it.
    /// </summary>
    public ScoreEventReplayData GetReplays(long userId, long runId)
        => Book.Events.Values.Select(scores => scores.GetValueOrDefault(userId)?.Best).FirstOrDefault(run => run?.Id == runId) is { } found
            ? new ScoreEventReplayData(found.Rank, [.. found.Battles.Select(static battle => new ScoreEventReplayDetailData(
                battle.StageId, battle.Leader, battle.Score, battle.ReplayId, Masters.VERSION, ApplicationUtils.GetBuildNumber(), ApplicationUtils.GetBuildNumber()))])
            : throw new VokCommonException("リプレイはもうありません。");

    /// <summary>Sends the ranking prizes of events whose points are final.</summary>
    public void SendRankingPrizes()
    {
        foreach (var chapter in Master<ScoreEventStoryChapter>.GetList().Where(chapter => chapter.IsEnd() && !chapter.IsAggregating() && !Book.Paid.Contains(chapter.Id)).ToList())
        {
            // Marked before any letter goes out, so that a later call can't pay the event twice,
            // even if sending stops halfway.
            Book.Paid.Add(chapter.Id);
            foreach (var type in Enum.GetValues<ScoreEventRankingType>())
            {
                var bands = GetPrizes(chapter, type).Items;
                var name = type == ScoreEventRankingType.HighScore ? "ハイスコア" : "獲得ポイント";
                foreach (var place in Rank(chapter.Id, type, null).TopPlaces)
                {
                    // Simulated players get no letter but keep their rank: a real user right
                    // behind one in first place gets the prizes for rank 2. Bands include both
                    // ends.
                    if (server.Accounts.Find(place.UserId) is { IsSimulated: false } account)
                        Send(account, chapter, $"{name}ランキングで{place.Rank}位になりました。", [.. bands.Where(band => band.Key.low <= place.Rank && place.Rank <= band.Key.high).SelectMany(static band => band.Value)]);
                }
            }
            server.Save<ScoreBook>();
        }
    }

    private static IntRangeDictionary<List<ItemSet>> GetPrizes(ScoreEventStoryChapter chapter, ScoreEventRankingType type)
        => type == ScoreEventRankingType.HighScore ? chapter.HighScoreRankingPrizes : chapter.TotalPointRankingPrizes;

    /// <summary>
    /// Users with 0 points are left out. If among is null, the comparison yields null, which isn't
    /// false, so everyone else is included.
    /// </summary>
    private Standings Rank(int eventId, ScoreEventRankingType type, ICollection<long>? among)
        => new([.. Book.GetScores(eventId).Where(user => user.Value.Get(type) > 0 && among?.Contains(user.Key) != false)
            .Select(user => (user.Key, user.Value.Get(type)))], ScoreEventRankingData.RANKING_BORDER);

    private void FinishRun(Score score, long points)
    {
        // A tie keeps the older run: with a high score of 5000, a run of 5000 is dropped and one
        // of 5001 replaces it. The first finished run is kept even with 0 points.
        var isBest = score.Best == null || points > score.High;
        // Keep only the replays of the best run.
        RemoveReplays(isBest ? score.Best : score.Current);
        // Only now may Best be overwritten; earlier, the old run's replay ids would be lost before
        // their files were deleted.
        if (isBest)
            (score.Best, score.High) = (score.Current, points);
        score.Current = null;
    }

    private void RemoveReplays(ScoreRun? run) => run?.Battles.ForEach(battle => Replays.Remove(battle.ReplayId));

    private void Send(Account account, ScoreEventStoryChapter chapter, string reason, List<ItemSet> prizes)
    {
        // Each item set gets its own letter, with a copy, because the event's prize objects serve
        // all recipients.
        foreach (var prize in prizes)
            new Letters(server).Send(account, chapter.Title + " 報酬", reason, prize.Clone(true));
    }
}
