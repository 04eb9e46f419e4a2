using System.Numerics;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>How battles become the points of an event.</summary>
public partial class ScoreEventBonusSetting
{
    private const int FULL = 100;

    /// <summary>In percent, for exactly so many stars.</summary>
    public int GetStarBonusRate(int star) => starCountBonus.GetValueOrDefault(star);

    /// <summary>By what a stage's score is divided, and the most that this gives; null for a stage without such points.</summary>
    public Pair<int, int>? GetBattleScoreBonus(ScoreEventCourseRank rank, int storyNumber) =>
        battleScoreBonus.TryGetValue(rank, out var stories) && stories.TryGetValue(storyNumber, out var bonus) ? bonus : null;

    public long GetBattleScoreBonus(ScoreEventCourseRank rank, int storyNumber, long battleScore) =>
        GetBattleScoreBonus(rank, storyNumber) is { t1: not 0 } bonus ? Math.Min(battleScore / bonus.t1, bonus.t2) : 0;

    /// <summary>The frames that were left for a bonus building when it fell.</summary>
    public int GetBuildingRemainingTime(ScoreEventCourseRank rank, VKBuildingType buildingType, int time) =>
        GetBonusBuildingInfos(rank).TryGetValue(buildingType, out var info) ? Math.Max(0, GetFrames(info).t2 - time) : 0;

    /// <summary>What the bonus buildings of a battle add to its score.</summary>
    public long CalculateBuildingBonusScore(ScoreEventCourseRank rank, long baseScore, List<Pair<VKBuildingType, int>> destroyedTimes)
    {
        var rate = FixedPoint.ZERO;
        foreach (var (type, time) in destroyedTimes)
            rate += GetBuildingBonusRate(rank, type, time);
        // Servers multiply in single precision. Its rounding, done in integers, gives their number on every machine.
        var share = (rate / FixedPoint.Create(FULL)).GetRaw();
        return RoundToSingle(RoundToSingle(baseScore) * share) / FixedPoint.ONE.GetRaw();
    }

    /// <param name="gradeInfo">The course's grade and what it is worth.</param>
    public long CalculateCourseEventPoint(Player player, Pair<ScoreEventGrade, long> gradeInfo, ScoreEventCourseResult courseResult)
    {
        var rank = courseResult.Rank;
        var stars = FULL + GetStarBonusRate(courseResult.TotalStar);
        var cards = FULL + GetEnableSpecialCardTypes(player, courseResult).Sum(static card => card.Rate);
        var course = FULL + rankBonus.GetValueOrDefault(rank);
        var rate = stars * cards * course / FULL;

        var points = gradeInfo.t2 * rate / (FULL * FULL);
        for (var i = 0; i < courseResult.StageResults.Count; i++)
        {
            var stage = courseResult.StageResults[i];
            points += GetBattleScoreBonus(rank, i + 1, stage.TotalBattleScore) + stage.GetRemainingTimeTotalBonusBuildings(this, rank);
        }
        return Math.Max(0, points);
    }

    /// <summary>The points of one battle in a raid.</summary>
    /// <param name="firstTimeBonus">Percentage that the player's first attack on the map earns.</param>
    /// <param name="raidResult">Is told how they came about.</param>
    public long CalculateRaidSingleStageEventPoint(
        Player player, Pair<ScoreEventGrade, long> gradeInfo, BattleResult res, bool firstTime, int firstTimeBonus, RaidBossBattleResult raidResult)
    {
        var rates = GetRaidEnableSpecialCardTypes(player, res).Where(static card => card.Rate >= 1).Select(static card => card.Rate).ToList();
        raidResult.FirstTimePercent = firstTime ? firstTimeBonus : FULL;
        raidResult.Grade = new((int)gradeInfo.t1, gradeInfo.t2);
        (raidResult.SpecialNumber, raidResult.SpecialPercent) = (rates.Count, FULL + rates.Sum());
        var points = gradeInfo.t2 * raidResult.SpecialPercent;
        if (firstTime)
            points = DivideRounded(points * firstTimeBonus);
        return Math.Max(0, DivideRounded(points));
    }

    /// <summary>The points of a whole map.</summary>
    /// <param name="cardIds">The limit breaks of those who fought, by card type.</param>
    /// <inheritdoc cref="CalculateRaidSingleStageEventPoint"/>
    public int CalculateRaidCampaignEventPoint(Player player, int baseScore, Dictionary<int, int> cardIds, RaidBossMapResult raidResult)
    {
        var cards = GetRaidCampaignEnableSpecialCardTypes(player, cardIds);
        raidResult.SpecialCardInfo = cards.ConvertAll(static card => new Pair<int, Pair<int, int>>(card.Card.Id, new(card.LimitBreakCount, card.Rate)));
        raidResult.SpecialPercent = FULL + cards.Where(static card => card.Rate >= 1).Sum(static card => card.Rate);
        return (int)DivideRounded((long)baseScore * raidResult.SpecialPercent);
    }

    /// <summary>Keeps the upper 24 bits; halves go to the even neighbour.</summary>
    private static long RoundToSingle(long value)
    {
        var lost = 64 - BitOperations.LeadingZeroCount((ulong)Math.Abs(value)) - 24;
        if (lost <= 0)
            return value;
        var (kept, rest, half) = (value >> lost, value & ((1L << lost) - 1), 1L << lost - 1);
        if (rest > half || rest == half && (kept & 1) == 1)
            kept++;
        return kept << lost;
    }

    private static long DivideRounded(long percents) => (percents + FULL / 2) / FULL;
}
