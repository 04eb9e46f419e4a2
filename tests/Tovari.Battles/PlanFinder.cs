using Step = Tovari.Battles.Plan.Step;

namespace Tovari.Battles;

/// <summary>Searches for a plan that wins a stage: changes the best plan so far at random and keeps improvements.</summary>
public class PlanFinder(StoryStage stage, int seed)
{
    private const int ROUND_COUNT = 40;
    private const int PLANS_PER_ROUND = 16;
    private const int FIELD_SIZE = Field.EXPECTED_WIDTH;

    /// <summary>
    /// Points at which the search ends. Except in score events and raid boss events, they require all stars in nearly every battle, and a good time.
    /// </summary>
    private const double SUFFICIENT_POINTS = 161;

    /// <summary>Points for earning the reward for the best time.</summary>
    private const double SPEED_POINTS = 10;

    /// <summary>Points for destroying all buildings (100) and earning all stars and the reward for the best time.</summary>
    private const double MAX_POINTS = 100 + 20 * BattleResult.MAX_STARS + SPEED_POINTS;

    /// <summary>
    /// If the average of a plan's first battles is this far below the points that the plan needs, the remaining battles are skipped.
    /// </summary>
    private const double MAX_POINT_DEFICIT = 15;

    /// <summary>Points that simplifying a plan may cost.</summary>
    private const double MAX_SIMPLIFICATION_COST = 2;

    // Zeros are repeated so that they are chosen more often.
    private static readonly int[] possiblePlatoonStartSeconds = [0, 0, 0, 0, 5, 10, 15, 20, 30, 40];
    private static readonly int[] possibleSkillStartSeconds = [0, 0, 0, 20, 30, 40, 50, 60, 80];

    private readonly Random random = new(seed);

    /// <summary>Searches for a good plan, beginning with the saved one if there is one, and prints it.</summary>
    public static int Run(int stageId)
    {
        Console.Write(new PlanFinder(Story.GetStage(stageId), Environment.TickCount).Find(ROUND_COUNT, Plan.ReadForStage(stageId)));
        return 0;
    }

    /// <param name="start">The plan to begin with; null for the best of many random ones.</param>
    public Plan Find(int rounds, Plan? start)
    {
        (Plan Plan, double Points) best = start == null ? FindBestPlan(4 * PLANS_PER_ROUND, CreateRandomPlan, 0) : (start, Rate(start, 0));
        for (; rounds > 0 && best.Points < SUFFICIENT_POINTS; rounds--)
        {
            var found = FindBestPlan(PLANS_PER_ROUND, () => Mutate(best.Plan), best.Points);
            if (found.Points > best.Points)
                best = found;
        }
        return Simplify(best.Plan, best.Points - MAX_SIMPLIFICATION_COST);
    }

    /// <summary>Removes or simplifies steps where that costs few points, so that the plan contains only what matters and is easy to read.</summary>
    private Plan Simplify(Plan plan, double minPoints)
    {
        // Tries the headquarters in the middle of the largest group of platoons, because the general helps units near the headquarters.
        if (new Plan(plan.LargestGroupCentre, plan.Platoons.Concat(plan.Skills)) is var centred && Rate(centred, minPoints) >= minPoints)
            plan = centred;
        foreach (var platoon in plan.Platoons.ToList())
        {
            var smaller = new Plan(plan.Camp, plan.Platoons.Concat(plan.Skills).Where(step => step.Card != platoon.Card));
            if (Rate(smaller, minPoints) >= minPoints)
                plan = smaller;
        }
        foreach (var step in plan.Skills.Concat(plan.Platoons).ToList())
        {
            var others = plan.Platoons.Concat(plan.Skills).Where(other => other != step).ToList();
            Step[] simpler = step.Place is { } place
                ? [step with { Second = 0, Place = RoundPosition(place) }, step with { Place = RoundPosition(place) }, step with { Second = 0 }]
                : [step with { Second = 0 }];
            var tries = simpler.Select(other => new Plan(plan.Camp, [.. others, other])).ToList();
            if (step.Place == null)
                tries.Insert(0, new Plan(plan.Camp, others));
            plan = tries.Find(simple => Rate(simple, minPoints) >= minPoints) ?? plan;
        }
        return plan;

        static (int, int) RoundPosition((int X, int Y) place) => ((place.X + 2) / 4 * 4, (place.Y + 2) / 4 * 4);
    }

    /// <param name="minPoints">Plans that can hardly reach these points are rated after fewer battles.</param>
    private (Plan Plan, double Points) FindBestPlan(int tries, Func<Plan> create, double minPoints) =>
        Enumerable.Range(0, tries).Select(_ => create()).ToList().AsParallel().WithDegreeOfParallelism(StageBalanceCheck.THREAD_COUNT)
            .Select(plan => (plan, Points: Rate(plan, minPoints))).MaxBy(static entry => entry.Points);

    /// <summary>
    /// Returns the average points of a plan: mostly for destruction and stars, and some for speed. In score events and raid boss events, only the
    /// score counts.
    /// </summary>
    private double Rate(Plan plan, double minPoints)
    {
        var sum = 0.0;
        for (var battle = 1; battle <= StageBalanceCheck.BATTLES_PER_PLAN; battle++)
        {
            var result = PlannedBattle.Fight(stage, plan, battle);
            sum += ScoreRules.GetForStage(stage.Id)?.GetPercentOfBestGrade(result)
                ?? result.CurrentValue + 20 * result.CurrentStars - 10.0 * result.BattleEndTime / BattleStatus.MATCH_DURATION
                    + (StageBalanceCheck.IsFast(stage, result) ? SPEED_POINTS : 0);
            if (sum / battle < minPoints - MAX_POINT_DEFICIT || sum + (StageBalanceCheck.BATTLES_PER_PLAN - battle) * MAX_POINTS < minPoints * StageBalanceCheck.BATTLES_PER_PLAN)
                return sum / battle;
        }
        return sum / StageBalanceCheck.BATTLES_PER_PLAN;
    }

    public Plan CreateRandomPlan()
    {
        var team = stage.Cards.OrderBy(_ => random.Next()).Take(stage.TeamSize).Select(static card => card.Type.NameShort!).ToList();
        var side = random.Next(4);
        var steps = team.Select(card => new Step(ChooseRandomly(possiblePlatoonStartSeconds), card, GetRandomCellNearEdge(random.Next(3) == 0 ? random.Next(4) : side))).ToList();
        steps.AddRange(team.Select(card => new Step(ChooseRandomly(possibleSkillStartSeconds), card, null)));
        return new Plan(GetRandomCellNearEdge(side), steps);
    }

    private Plan Mutate(Plan plan)
    {
        var (camp, steps) = (plan.Camp, plan.Platoons.Concat(plan.Skills).ToList());
        for (var changes = random.Next(1, 4); changes > 0; changes--)
        {
            var index = random.Next(steps.Count);
            var step = steps[index];
            switch (random.Next(step.Place == null ? 1 : 6))
            {
                case 0 when step.Place == null:
                    steps[index] = step with { Second = ChooseRandomly(possibleSkillStartSeconds) };
                    break;
                case 0:
                    camp = GetRandomCellNearEdge(random.Next(4));
                    break;
                case 1:
                    steps[index] = step with { Second = ChooseRandomly(possiblePlatoonStartSeconds) };
                    break;
                case 2:
                    steps[index] = step with { Place = steps[random.Next(steps.Count)].Place is { } other ? ShiftRandomly(other, 4) : step.Place };
                    break;
                case 3:
                    steps[index] = step with { Place = GetRandomCellNearEdge(random.Next(4)) };
                    break;
                case 4:
                    steps[index] = step with { Place = ShiftRandomly(step.Place!.Value, 8) };
                    break;
                default:
                    var unusedCards = stage.Cards.Select(static card => card.Type.NameShort!).Except(steps.Select(static other => other.Card)).ToArray();
                    if (unusedCards.Length == 0)
                        break;
                    var next = ChooseRandomly(unusedCards);
                    if (steps.Count(static other => other.Place != null) < stage.TeamSize)
                        steps.AddRange([new(ChooseRandomly(possiblePlatoonStartSeconds), next, ShiftRandomly(step.Place!.Value, 8)), new(ChooseRandomly(possibleSkillStartSeconds), next, null)]);
                    else
                        steps = [.. steps.Select(other => other.Card == step.Card ? other with { Card = next } : other)];
                    break;
            }
        }
        return new Plan(camp, steps);
    }

    /// <param name="side">0 for left, 1 for top, 2 for right, 3 for bottom.</param>
    private (int X, int Y) GetRandomCellNearEdge(int side)
    {
        var (depth, along) = (2 * random.Next(1, 8), 2 * random.Next(2, FIELD_SIZE / 2 - 2));
        return side switch { 0 => (depth, along), 1 => (along, depth), 2 => (FIELD_SIZE - 2 - depth, along), _ => (along, FIELD_SIZE - 2 - depth) };
    }

    private (int X, int Y) ShiftRandomly((int X, int Y) place, int maxDistance) => (ShiftRandomly(place.X, maxDistance), ShiftRandomly(place.Y, maxDistance));

    private int ShiftRandomly(int cell, int maxDistance) => Math.Clamp(cell + 2 * random.Next(-maxDistance / 2, maxDistance / 2 + 1), 2, FIELD_SIZE - 3);

    private T ChooseRandomly<T>(T[] list) => list[random.Next(list.Length)];
}
