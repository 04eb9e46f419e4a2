/*
 * Holds what a battle produced and converts it to and from a FlatBuffers table. A new result comes
 * from the long constructor, which leaves both ids at −1; only Deserialize fills them in. In the
 * table, cards are reduced to their ids and the destroyed buildings are split into two parallel
 * vectors, which Deserialize joins again. The total score and the clear flag are not stored but
 * derived on each access.
 */
namespace Tovari;

/// <summary>The result of one battle in a run of a course.</summary>
public class ScoreEventStageResult : IFlatSerializable<ScoreEventStageResultData>, IBaseFlatSerializable
{
    public ScoreEventStageResult()
    {
    }

    public ScoreEventStageResult(
        int stageId, int star, int clearTime, int[] cardTypeIds, int[] limitBreakCounts, long[] battleScores,
        List<Pair<VKBuildingType, int>> destroyedTimes, long bonusBattleScore)
    {
        (StageId, Star, ClearTime) = (stageId, star, clearTime);
        // Throughout the class, cards are held as master objects, so the ids are resolved here and
        // again in Deserialize.
        CardTypes = Array.ConvertAll(cardTypeIds, Master<CardType>.Get);
        (LimitBreakCounts, BattleScores) = (limitBreakCounts, battleScores);
        (DestroyedTimes, BonusBattleScore) = (destroyedTimes, bonusBattleScore);
    }

    /// <summary>−1 if no server has assigned an id.</summary>
    public long Id { get; private set; } = -1;

    public int StageId { get; private set; }

    public int Star { get; private set; }

    /// <summary>In frames.</summary>
    public int ClearTime { get; private set; }

    /// <summary>The team's cards, in the order of <see cref="LimitBreakCounts"/> and <see cref="BattleScores"/>; null or empty for none.</summary>
    public CardType[]? CardTypes { get; private set; }

    public int[]? LimitBreakCounts { get; private set; }

    public long[]? BattleScores { get; private set; }

    /// <summary>The destroyed bonus buildings, each with the frame of its destruction.</summary>
    public List<Pair<VKBuildingType, int>> DestroyedTimes { get; private set; } = [];

    /// <summary>The score that the bonus buildings added.</summary>
    public long BonusBattleScore { get; private set; }

    /// <summary>−1 if no server has assigned an id.</summary>
    public long ReplayId { get; private set; } = -1;

    /// <summary>
    /// Depends on the stars alone: 0 stars means not cleared, whatever the score or clear time.
    /// </summary>
    public bool IsClear => Star > 0;

    /// <summary>
    /// Adds the bonus to the scores of the cards: a bonus of 500 with card scores of 1000 and 2000
    /// gives 3500. Without card scores, the bonus alone remains.
    /// </summary>
    public long TotalBattleScore
    {
        get
        {
            var score = BonusBattleScore;
            foreach (var cardScore in BattleScores ?? [])
                score += cardScore;
            return score;
        }
    }

    /// <summary>Returns the total bonus time that was left when the bonus buildings were destroyed, in frames.</summary>
    public long GetRemainingTimeTotalBonusBuildings(ScoreEventBonusSetting bonusSetting, ScoreEventCourseRank courseRank) =>
        DestroyedTimes.Sum(destruction => (long)bonusSetting.GetBuildingRemainingTime(courseRank, destruction.t1, destruction.t2));

    public Offset<ScoreEventStageResultData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        if (finalize)
            throw new NoIdentifierException();
        // FlatBuffers forbids starting a vector inside an open table; as arguments, the vectors
        // are complete before the table begins. A null array becomes a default offset, which
        // leaves the field out. DestroyedTimes is written as types and times in the same order, so
        // buildings A at frame 120 and B at frame 300 become [A, B] and [120, 300].
        return ScoreEventStageResultData.CreateScoreEventStageResultData(
            fbb, Id, StageId, Star, ClearTime,
            CardTypes == null ? default : ScoreEventStageResultData.CreateCardTypeIdsVector(fbb, Array.ConvertAll(CardTypes, static type => type.Id)),
            BattleScores == null ? default : ScoreEventStageResultData.CreateScoresVector(fbb, BattleScores),
            ScoreEventStageResultData.CreateDeadBuildingTypesVector(fbb, [.. DestroyedTimes.Select(static destruction => (int)destruction.t1)]),
            ScoreEventStageResultData.CreateDeadBuildingTimesVector(fbb, [.. DestroyedTimes.Select(static destruction => destruction.t2)]),
            BonusBattleScore, ReplayId,
            LimitBreakCounts == null ? default : ScoreEventStageResultData.CreateLimitBreakCountsVector(fbb, LimitBreakCounts));
    }

    public void Deserialize(ScoreEventStageResultData data)
    {
        (Id, StageId, Star, ClearTime) = (data.Id, data.StageId, data.Star, data.ClearTime);
        (BonusBattleScore, ReplayId) = (data.BonusScore, data.ReplayId);
        CardTypes = ReadOrNull<int>(data.GetCardTypeIdsBytes()) is { } ids ? Array.ConvertAll(ids, Master<CardType>.Get) : null;
        (BattleScores, LimitBreakCounts) = (ReadOrNull<long>(data.GetScoresBytes()), ReadOrNull<int>(data.GetLimitBreakCountsBytes()));
        // The two vectors belong together by index: entry i of the types was destroyed at entry i
        // of the times.
        var types = FlatArray.ToNumbers<int>(data.GetDeadBuildingTypesBytes());
        var times = FlatArray.ToNumbers<int>(data.GetDeadBuildingTimesBytes());
        // Zip would silently drop the surplus of the longer vector, so different lengths, such as
        // 2 types and 1 time, are rejected. By then the other properties are already overwritten,
        // and the message can name the Id just read.
        DestroyedTimes = types.Length == times.Length
            ? [.. types.Zip(times, static (type, time) => new Pair<VKBuildingType, int>((VKBuildingType)type, time))]
            : throw RecordVerifier.CreateError($"battle {Id}", "doesn't contain exactly one time of destruction for each destroyed building");
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    /// <summary>
    /// An empty vector yields null, so an empty array that was serialized comes back as null.
    /// </summary>
    private static T[]? ReadOrNull<T>(ArraySegment<byte>? bytes) where T : unmanaged => FlatArray.ToNumbers<T>(bytes) is { Length: > 0 } numbers ? numbers : null;
}
