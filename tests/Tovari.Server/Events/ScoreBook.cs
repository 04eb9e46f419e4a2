namespace Tovari.Server;

/// <summary>The users' scores and runs in score events.</summary>
public sealed class ScoreBook
{
    public long LastRunId { get; set; }

    /// <summary>Scores by event id, then by user id.</summary>
    public Dictionary<int, Dictionary<long, Score>> Events { get; set; } = [];

    /// <summary>Ids of events whose ranking prizes have been sent.</summary>
    public HashSet<int> Paid { get; set; } = [];

    public IReadOnlyDictionary<long, Score> GetScores(int eventId) => Events.GetValueOrDefault(eventId) ?? [];

    public Score GetScore(int eventId, long userId)
    {
        if (!Events.TryGetValue(eventId, out var scores))
            Events.Add(eventId, scores = []);
        if (!scores.TryGetValue(userId, out var score))
            scores.Add(userId, score = new Score());
        return score;
    }
}

public sealed class Score
{
    public long Total { get; set; }

    public long High { get; set; }

    /// <summary>Set when a battle begins. If it is still set when the user opens the event again, he has left the battle.</summary>
    public bool IsFighting { get; set; }

    public ScoreRun? Current { get; set; }

    /// <summary>The finished run with the most points.</summary>
    public ScoreRun? Best { get; set; }

    public long Get(ScoreEventRankingType type) => type == ScoreEventRankingType.HighScore ? High : Total;
}

/// <summary>One run of a course, with the replays of its battles.</summary>
public sealed class ScoreRun
{
    public long Id { get; set; }

    public ScoreEventCourseRank Rank { get; set; }

    public List<ScoreBattle> Battles { get; set; } = [];
}

/// <param name="Leader">Card type id of the first card in the team.</param>
public sealed record ScoreBattle(int StageId, int Leader, long Score, long ReplayId);
