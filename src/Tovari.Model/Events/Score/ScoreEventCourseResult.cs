namespace Tovari;

/// <summary>A player's run through the stages of a course.</summary>
public class ScoreEventCourseResult : IFlatSerializable<ScoreEventCourseResultData>, IBaseFlatSerializable
{
    public ScoreEventCourseResult()
    {
    }

    public ScoreEventCourseResult(ScoreEventCourseRank rank, int rngSeed) => (Rank, RngSeed) = (rank, rngSeed);

    /// <summary>−1 if no server has assigned an id.</summary>
    public long Id { get; private set; } = -1;

    public ScoreEventCourseRank Rank { get; private set; }

    public long StageTotalBattleScore { get; private set; }

    /// <summary>0 until the battle for the last stage has ended.</summary>
    public long EventPoint { get; private set; }

    public List<ScoreEventStageResult> StageResults { get; private set; } = [];

    /// <summary>Whether the player left a battle and must pay again to continue the run.</summary>
    public bool IsNeedContinue { get; private set; }

    public int RngSeed { get; private set; }

    public int TotalStar => StageResults.Sum(static stage => stage.Star);

    /// <param name="storyNumber">From 1.</param>
    public ScoreEventStageResult? GetStageResult(int storyNumber) => StageResults.ElementAtOrDefault(storyNumber - 1);

    /// <inheritdoc cref="GetStageResult"/>
    public void SetStageResult(int storyNumber, ScoreEventStageResult result)
    {
        if (StageResults.Count < storyNumber)
            StageResults.Add(result);
        else
            StageResults[storyNumber - 1] = result;
        StageTotalBattleScore = StageResults.Sum(static stage => stage.TotalBattleScore);
    }

    public void SetEventPoint(long eventPoint) => EventPoint = eventPoint;

    /// <param name="stageSubId">Index of the stage among all stages of the event.</param>
    public int GetRngSeedForStage(int stageSubId) => (int)Math.Clamp((long)RngSeed + stageSubId, int.MinValue, int.MaxValue);

    /// <summary>Called by a server when the player has left a battle before its end.</summary>
    internal void MarkAsAbandoned() => IsNeedContinue = true;

    public void Continue()
    {
        if (!IsNeedContinue)
            throw new InvalidOperationException("Unexpected state !! IsNeedContinue=" + IsNeedContinue);
        IsNeedContinue = false;
    }

    public Offset<ScoreEventCourseResultData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        if (finalize)
            throw new NoIdentifierException();
        var stages = ScoreEventCourseResultData.CreateStageResultsVector(fbb, FlatArray.Serialize(fbb, StageResults));
        return ScoreEventCourseResultData.CreateScoreEventCourseResultData(
            fbb, Id, Rank, StageTotalBattleScore, EventPoint, stages, IsNeedContinue, RngSeed);
    }

    public void Deserialize(ScoreEventCourseResultData data)
    {
        (Id, Rank, RngSeed, IsNeedContinue) = (data.Id, data.Rank, data.RngSeed, data.IsNeedContinue);
        (StageTotalBattleScore, EventPoint) = (data.StageTotalScore, data.BonusScore);
        StageResults = [.. FlatArray.Deserialize<ScoreEventStageResult, ScoreEventStageResultData>(data.StageResultsLength, data.GetStageResults)];
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
