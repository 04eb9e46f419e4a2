namespace Tovari.Server;

/// <summary>The stages and events that each simulated player has started. Not saved, so the players can try a stage again after a restart.</summary>
public sealed class RivalList
{
    public HashSet<(long UserId, int Id)> Started { get; } = [];
}

/// <summary>
/// Enters simulated players into rankings by simulating battles for them. The battles are queued, so that they don't delay the answer to the
/// current request.
/// </summary>
internal sealed class Rivals(GameServer server)
{
    private HashSet<(long UserId, int Id)> StartedStagesAndEvents => server.GetState<RivalList>().Started;

    private IEnumerable<Account> SimulatedAccounts => server.Accounts.All.Where(static account => account.IsSimulated);

    /// <summary>Lets each simulated player play one course of the event.</summary>
    public void PlayEvent(int eventId)
    {
        foreach (var (index, rival) in SimulatedAccounts.Index())
        {
            if (StartedStagesAndEvents.Add((rival.Id, eventId)) && rival.Player.GetScoreEvent(eventId).CourseResults.Count == 0)
                server.Post(() => PlayCourse(rival, eventId, (ScoreEventCourseRank)(index % ScoreEventStoryChapter.STAGE_COUNT + 1)));
        }
    }

    /// <summary>Lets each simulated player try the stage once.</summary>
    public void PlayStage(int stageId)
    {
        foreach (var rival in SimulatedAccounts.Where(rival => StartedStagesAndEvents.Add((rival.Id, stageId))))
        {
            server.Post(() => server.ChangePlayer(rival, player =>
                new ClearTimes(server).AddVictory(rival, Fight(player, AllStoryData.GetStageById(stageId), (int)rival.Id))));
        }
    }

    /// <summary>Fights the next battle of a simulated player's course, and queues the following one until the course has ended.</summary>
    private void PlayCourse(Account rival, int eventId, ScoreEventCourseRank rank)
    {
        // After the event, battles no longer count, so the run would never end.
        if (!Master<ScoreEventStoryChapter>.Get(eventId).IsPlayable())
            return;
        server.ChangePlayer(rival, player =>
        {
            var record = player.GetScoreEvent(eventId);
            if (record.CurrentCourseResult == null)
                record.StartCourse(rank, (int)rival.Id);
            var stage = AllStoryData.GetStageById(record.GetCurrentStory()!.Id);
            new ScoreCourses(server).CountBattle(rival, stage, Fight(player, stage, record.CurrentCourseResult!.GetRngSeedForStage(stage.subId)));
        });
        if (rival.Player.GetScoreEvent(eventId).CurrentCourseResult != null)
            server.Post(() => PlayCourse(rival, eventId, rank));
    }

    /// <summary>Simulates a battle with a copy of the player as the attacker, because the simulation changes the attacker.</summary>
    private static StageBattle Fight(Player rival, CampaignData.Stage stage, int seed)
        => BattleSimulator.Fight(SavedRecord.Read(SavedRecord.Write(rival)), stage, ServerContent.GetTreasure(stage.id), seed, TimeService.UtcNow, SimulatedAttack.CreateInputs);
}
