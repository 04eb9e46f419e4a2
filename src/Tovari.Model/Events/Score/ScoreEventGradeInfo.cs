namespace Tovari;

/// <summary>The minimum battle score and the bonus points of each grade.</summary>
public class ScoreEventGradeInfo : IFlatSerializable<ScoreEventGradeInfoData>, IBaseFlatSerializable
{
    private static readonly ScoreEventGrade[] Grades = Enum.GetValues<ScoreEventGrade>();

    // Indexed by grade, starting with D.
    private long[]? minBattleScores;
    private long[]? gradeBonusScores;

    public void InitializeEmpty()
    {
        minBattleScores = new long[Grades.Length];
        gradeBonusScores = new long[Grades.Length];
    }

    public void Set(ScoreEventGrade grade, long minBattleScore, long gradeBonusScore)
    {
        if (minBattleScores == null)
            InitializeEmpty();
        minBattleScores![(int)grade] = minBattleScore;
        gradeBonusScores![(int)grade] = gradeBonusScore;
    }

    /// <summary>Returns the grade for a score, and the bonus points for that grade.</summary>
    public Pair<ScoreEventGrade, long> GetGradeBonus(long battleScore)
    {
        var grade = Math.Max(0, FindGradeIndex(battleScore));
        return new((ScoreEventGrade)grade, gradeBonusScores![grade]);
    }

    /// <summary>Returns the grade for a score, and the minimum score for that grade.</summary>
    public Pair<ScoreEventGrade, long> GetCurrentGradeThresholdInfo(long battleScore)
    {
        var grade = Math.Max(0, FindGradeIndex(battleScore));
        return new((ScoreEventGrade)grade, minBattleScores![grade]);
    }

    /// <summary>Returns the minimum score for the next grade; -1 at the highest. Scores too low for any grade count as D.</summary>
    public long GetNextGradeThreshold(long battleScore)
    {
        var next = Math.Max(0, FindGradeIndex(battleScore)) + 1;
        return next < gradeBonusScores!.Length ? minBattleScores![next] : -1;
    }

    /// <summary>Returns each grade with its minimum score and its bonus.</summary>
    public List<Pair3<ScoreEventGrade, long, long>> GetDisplayInfos() =>
        [.. Grades.Select(g => new Pair3<ScoreEventGrade, long, long>(g, minBattleScores![(int)g], gradeBonusScores![(int)g]))];

    public override string ToString() =>
        string.Join('\n', GetDisplayInfos().Select(i => $"grade={i.t1}, minBattleScore={i.t2}, gradeBonusScores={i.t3}"));

    public Offset<ScoreEventGradeInfoData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var info = ScoreEventGradeInfoData.CreateScoreEventGradeInfoData(
            fbb,
            ScoreEventGradeInfoData.CreateMinBattleScoresVector(fbb, minBattleScores),
            ScoreEventGradeInfoData.CreateGradeBonusScoresVector(fbb, gradeBonusScores));
        if (finalize)
            ScoreEventGradeInfoData.FinishScoreEventGradeInfoDataBuffer(fbb, info);
        return info;
    }

    public void Deserialize(ScoreEventGradeInfoData data)
    {
        minBattleScores = ReadScores(data.GetMinBattleScoresBytes(), nameof(minBattleScores));
        gradeBonusScores = ReadScores(data.GetGradeBonusScoresBytes(), nameof(gradeBonusScores));
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    private static long[] ReadScores(ArraySegment<byte>? bytes, string name)
    {
        var scores = FlatArray.ToNumbers<long>(bytes);
        return scores.Length == Grades.Length ? scores : throw RecordVerifier.CreateError(name, $"has {scores.Length} entries, but there are {Grades.Length} grades");
    }

    /// <summary>Returns the highest grade whose minimum score is reached; -1 for none.</summary>
    private int FindGradeIndex(long battleScore)
    {
        var grade = gradeBonusScores!.Length - 1;
        while (grade >= 0 && minBattleScores![grade] > battleScore)
            grade--;
        return grade;
    }
}
