using System.Numerics;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Converts battle results to event points.</summary>
public partial class ScoreEventBonusSetting
{
    private const int FULL_PERCENTAGE = 100;

    /// <summary>Returns the bonus for exactly this number of stars, in percent.</summary>
    public int GetStarBonusRate(int star) => starCountBonus.GetValueOrDefault(star);

    /// <summary>
    /// Returns the divisor that converts a stage's battle score to points, and the maximum of these points; null if the stage has neither.
    /// </summary>
    public Pair<int, int>? GetBattleScoreBonus(ScoreEventCourseRank rank, int storyNumber) =>
        battleScoreBonus.TryGetValue(rank, out var stories) && stories.TryGetValue(storyNumber, out var bonus) ? bonus : null;

    public long GetBattleScoreBonus(ScoreEventCourseRank rank, int storyNumber, long battleScore) =>
        GetBattleScoreBonus(rank, storyNumber) is { t1: not 0 } bonus ? Math.Min(battleScore / bonus.t1, bonus.t2) : 0;

    /// <summary>Returns how many frames of the bonus time were left when the building was destroyed.</summary>
    public int GetBuildingRemainingTime(ScoreEventCourseRank rank, VKBuildingType buildingType, int time) =>
        GetBonusBuildingInfos(rank).TryGetValue(buildingType, out var info) ? Math.Max(0, GetBonusFrames(info).t2 - time) : 0;

    /// <summary>Returns the score that the destroyed bonus buildings add.</summary>
    public long CalculateBuildingBonusScore(ScoreEventCourseRank rank, long baseScore, List<Pair<VKBuildingType, int>> destroyedTimes)
    {
        var rate = FixedPoint.ZERO;
        foreach (var (type, time) in destroyedTimes)
            rate += GetBuildingBonusRate(rank, type, time);
        // Rounds like a multiplication in single precision, but with integers, so that the result is the same on every machine.
        var share = (rate / FixedPoint.Create(FULL_PERCENTAGE)).GetRaw();
        return RoundToSingle(RoundToSingle(baseScore) * share) / FixedPoint.ONE.GetRaw();
    }

    /// <param name="gradeInfo">The grade that the player has reached in the course, and the bonus points for that grade.</param>
    public long CalculateCourseEventPoint(Player player, Pair<ScoreEventGrade, long> gradeInfo, ScoreEventCourseResult courseResult)
    {
        var rank = courseResult.Rank;
        var stars = FULL_PERCENTAGE + GetStarBonusRate(courseResult.TotalStar);
        var cards = FULL_PERCENTAGE + GetEnableSpecialCardTypes(player, courseResult).Sum(static card => card.Rate);
        var course = FULL_PERCENTAGE + rankBonus.GetValueOrDefault(rank);
        var rate = stars * cards * course / FULL_PERCENTAGE;

        var points = gradeInfo.t2 * rate / (FULL_PERCENTAGE * FULL_PERCENTAGE);
        for (var i = 0; i < courseResult.StageResults.Count; i++)
        {
            var stage = courseResult.StageResults[i];
            points += GetBattleScoreBonus(rank, i + 1, stage.TotalBattleScore) + stage.GetRemainingTimeTotalBonusBuildings(this, rank);
        }
        return Math.Max(0, points);
    }

    /// <summary>Returns the points for one raid battle.</summary>
    /// <param name="firstTimeBonus">Factor for the player's first attack on the map, in percent.</param>
    /// <param name="raidResult">Receives the values from which the points were calculated.</param>
    public long CalculateRaidSingleStageEventPoint(
        Player player, Pair<ScoreEventGrade, long> gradeInfo, BattleResult res, bool firstTime, int firstTimeBonus, RaidBossBattleResult raidResult)
    {
        var rates = GetRaidEnableSpecialCardTypes(player, res).Where(static card => card.Rate >= 1).Select(static card => card.Rate).ToList();
        raidResult.FirstTimePercent = firstTime ? firstTimeBonus : FULL_PERCENTAGE;
        raidResult.Grade = new((int)gradeInfo.t1, gradeInfo.t2);
        (raidResult.SpecialNumber, raidResult.SpecialPercent) = (rates.Count, FULL_PERCENTAGE + rates.Sum());
        var points = gradeInfo.t2 * raidResult.SpecialPercent;
        if (firstTime)
            points = DivideBy100Rounded(points * firstTimeBonus);
        return Math.Max(0, DivideBy100Rounded(points));
    }

    /// <summary>Returns the base score of a raid map, increased by the bonus for special cards.</summary>
    /// <param name="cardIds">Number of limit breaks by card type id.</param>
    /// <inheritdoc cref="CalculateRaidSingleStageEventPoint"/>
    public int CalculateRaidCampaignEventPoint(Player player, int baseScore, Dictionary<int, int> cardIds, RaidBossMapResult raidResult)
    {
        var cards = GetRaidCampaignEnableSpecialCardTypes(player, cardIds);
        raidResult.SpecialCardInfo = cards.ConvertAll(static card => new Pair<int, Pair<int, int>>(card.Card.Id, new(card.LimitBreakCount, card.Rate)));
        raidResult.SpecialPercent = FULL_PERCENTAGE + cards.Where(static card => card.Rate >= 1).Sum(static card => card.Rate);
        return (int)DivideBy100Rounded((long)baseScore * raidResult.SpecialPercent);
    }

    /// <summary>Rounds to the 24 significant bits of a single-precision number, with ties to even.</summary>
    private static long RoundToSingle(long value)
    {
        var lostBitCount = 64 - BitOperations.LeadingZeroCount((ulong)Math.Abs(value)) - 24;
        if (lostBitCount <= 0)
            return value;
        var (kept, lostBits, half) = (value >> lostBitCount, value & ((1L << lostBitCount) - 1), 1L << lostBitCount - 1);
        if (lostBits > half || lostBits == half && (kept & 1) == 1)
            kept++;
        return kept << lostBitCount;
    }

    private static long DivideBy100Rounded(long percents) => (percents + FULL_PERCENTAGE / 2) / FULL_PERCENTAGE;
}
