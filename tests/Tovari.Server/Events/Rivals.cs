namespace Tovari.Server;

/// <summary>Who fights for what, or has done so. A server that ends forgets it, and they begin again.</summary>
public sealed class RivalList
{
    public HashSet<(long UserId, int Id)> Playing { get; } = [];
}

/// <summary>
/// The simulated players compete as everybody does: they fight real battles. Between two of them the server answers others.
/// </summary>
internal sealed class Rivals(GameServer server)
{
    private HashSet<(long UserId, int Id)> Playing => server.State<RivalList>().Playing;

    private IEnumerable<Account> Players => server.Accounts.All.Where(static account => account.IsSimulated);

    /// <summary>Each plays one course of the event.</summary>
    public void InviteToEvent(int eventId)
    {
        foreach (var (index, rival) in Players.Index())
        {
            if (Playing.Add((rival.Id, eventId)) && rival.Player.GetScoreEvent(eventId).CourseResults.Count == 0)
                server.Post(() => PlayCourse(rival, eventId, (ScoreEventCourseRank)(index % ScoreEventStoryChapter.STAGE_COUNT + 1)));
        }
    }

    /// <summary>Each tries the stage once.</summary>
    public void InviteToStage(int stageId)
    {
        foreach (var rival in Players.Where(rival => Playing.Add((rival.Id, stageId))))
        {
            server.Post(() => server.Act(rival, player =>
                new ClearTimes(server).Enter(rival, Fight(player, AllStoryData.GetStageById(stageId), (int)rival.Id))));
        }
    }

    private void PlayCourse(Account rival, int eventId, ScoreEventCourseRank rank)
    {
        // No battle counts any more: the run would never come to its end.
        if (!Master<ScoreEventStoryChapter>.Get(eventId).IsPlayable())
            return;
        server.Act(rival, player =>
        {
            var record = player.GetScoreEvent(eventId);
            if (record.CurrentCourseResult == null)
                record.StartCourse(rank, (int)rival.Id);
            var stage = AllStoryData.GetStageById(record.GetCurrentStory()!.Id);
            new ScoreCourses(server).Count(rival, stage, Fight(player, stage, record.CurrentCourseResult!.GetRngSeedForStage(stage.subId)));
        });
        if (rival.Player.GetScoreEvent(eventId).CurrentCourseResult != null)
            server.Post(() => PlayCourse(rival, eventId, rank));
    }

    /// <summary>His own record stays as it is: a battle changes its attacker.</summary>
    private static StageBattle Fight(Player rival, CampaignData.Stage stage, int seed)
        => Referee.Fight(SavedRecord.Read(SavedRecord.Write(rival)), stage, ServerContent.GetTreasure(stage.id), seed, TimeService.UtcNow, SimulatedAttack.Plan);
}
