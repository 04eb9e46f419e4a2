namespace Tovari.Battles;

/// <summary>
/// Proves that thinking is worth it in every stage. By its written plan a stage falls with all stars. Without the plan's skills, or from
/// another side, clearly less is destroyed. And who is lazy, with all platoons at one place, at once and without a skill, mostly wins the
/// one star that opens the next stage, if any. The first stages forgive everything, but the second keeps back its last star; a chapter's
/// last one yields to a plan or to evolved cards only.
/// </summary>
public static class StageProof
{
    public const int THREADS = 4;

    /// <summary>By each plan, with other numbers of chance and never quite at the same places.</summary>
    public const int BATTLES = 6;

    private const int FORGIVING_STAGES = 2;

    /// <summary>After so many defeats even a slow learner tries something else.</summary>
    private const int LAZY_TRIES = 3;

    private const int MOST_TRIES = 6;

    /// <summary>With all stars, of the battles by a plan, in percent: the others went wrong by bad luck or a careless hand.</summary>
    private const int LEAST_FULL_VICTORIES = 80;

    /// <summary>Of all lazy attacks, in percent.</summary>
    private const int MOST_SECOND_STARS = 25;

    /// <summary>The same for a chapter's last stage.</summary>
    private const int MOST_FIRST_STARS = 10;

    /// <summary>Of the battles by a plan, in percent: those that win the reward for the best time.</summary>
    private const int LEAST_FAST_PLANS = 60;

    /// <summary>The same of all other battles.</summary>
    private const int MOST_FAST_OTHERS = 15;

    /// <summary>Of the buildings, in percent.</summary>
    private const int LEAST_DIFFERENCE = 15;

    /// <summary>The same for the skills of a plan: places and order must count, too.</summary>
    private const int MOST_OF_SKILLS = 60;

    private enum Way
    {
        Plan,
        NoSkills,
        WrongSide,
        Lazy,
        /// <summary>Lazy, with those who won the stage before and nobody new.</summary>
        SameTeam,
        /// <summary>Lazy, with evolved cards.</summary>
        Evolved,
    }

    /// <param name="only">The id of a stage; 0 for all.</param>
    public static int Run(int only)
    {
        var stages = Story.Stages.Select((stage, index) => (Stage: stage, IsForgiving: index < FORGIVING_STAGES)).Where(entry => only == 0 || entry.Stage.Id == only).ToList();
        var fights = stages.SelectMany(static entry => Fight.CreateAll(entry.Stage, entry.IsForgiving)).ToList();
        Parallel.ForEach(fights, new ParallelOptions { MaxDegreeOfParallelism = THREADS }, static fight => fight.Run());
        var (faults, tries) = (0, 0);
        foreach (var (stage, isForgiving) in stages)
        {
            var results = fights.Where(fight => fight.Stage.Id == stage.Id).ToLookup(static fight => fight.Way, static fight => fight.Result!);
            Console.WriteLine($"{stage.Id,5}  {string.Join("  ", results.Select(static way => $"{way.Key} {Describe(way)}"))}  {AllStoryData.GetStageById(stage.Id).name}");
            foreach (var fault in ScoreRules.Find(stage.Id) is { } rules ? FindFaultsOfEvent(rules, results) : isForgiving ? FindFaultsAtBeginning(results) : FindFaults(stage, results))
            {
                Console.WriteLine("       " + fault);
                faults++;
            }
            tries += CountTries(results);
        }
        Console.WriteLine($"{fights.Count} battles, {faults} faults. Who learns slowly wins a first star in all {stages.Count} stages after {tries} battles.");
        return Math.Min(faults, 1);
    }

    private static IEnumerable<string> FindFaultsAtBeginning(ILookup<Way, BattleResult> results)
    {
        if (GetShare(results[Way.Plan], 3) < 80)
            yield return "Too hard: the plan misses stars";
        if (GetShare(results[Way.Lazy], 1) < 90)
            yield return "Too hard for a beginning: not every attack wins";
        if (results.Contains(Way.SameTeam) && GetShare(results[Way.SameTeam], 3) > 50)
            yield return "Too easy: it doesn't teach that there is more to a battle";
    }

    /// <summary>A plan is worth a better grade than laziness.</summary>
    private static IEnumerable<string> FindFaultsOfEvent(ScoreRules rules, ILookup<Way, BattleResult> results)
    {
        var scores = results.ToDictionary(static way => way.Key, rules.GetUsual);
        Console.WriteLine("       " + string.Join("  ", scores.Select(static way => $"{way.Key} {way.Value.Score} {way.Value.Grade}")));
        if (!scores.TryGetValue(Way.Plan, out var planned) || planned.Grade <= scores[Way.Lazy].Grade)
            yield return "Thinking earns no better grade";
    }

    private static IEnumerable<string> FindFaults(StoryStage stage, ILookup<Way, BattleResult> results)
    {
        if (GetShare(results[Way.Plan], 3) < LEAST_FULL_VICTORIES)
            yield return "Too hard: the plan misses stars";
        if (GetShare(results[Way.Lazy], 2) > MOST_SECOND_STARS)
            yield return "Too easy: laziness wins a second star";
        if (stage.IsBoss && GetShare(results[Way.Lazy], 1) > MOST_FIRST_STARS)
            yield return "Too easy: laziness wins a chapter's last stage";
        if (GetDestruction(results[Way.Plan]) < GetDestruction(results[Way.NoSkills]) + LEAST_DIFFERENCE)
            yield return "Skills make no difference";
        if (GetDestruction(results[Way.Plan]) > GetDestruction(results[Way.NoSkills]) + MOST_OF_SKILLS)
            yield return "Skills make all the difference";
        if (GetDestruction(results[Way.Plan]) < GetDestruction(results[Way.WrongSide]) + LEAST_DIFFERENCE)
            yield return "The side makes no difference";
        if (GetFastShare(stage, results[Way.Plan]) < LEAST_FAST_PLANS)
            yield return "Its best time is too short for the plan";
        if (GetFastShare(stage, results[Way.NoSkills].Concat(results[Way.WrongSide]).Concat(results[Way.Lazy])) > MOST_FAST_OTHERS)
            yield return "Its best time is won without a good plan";
        if (CountTries(results) > MOST_TRIES)
            yield return "Too hard: who learns slowly is stuck";
        if (stage.IsBoss && GetShare(results[Way.Evolved], 1) < 30)
            yield return "Too hard: better cards don't help";
    }

    /// <summary>Until the first star, by one who is lazy as long as he can bear it, then places his platoons well, and uses skills at last.</summary>
    private static int CountTries(ILookup<Way, BattleResult> results) =>
        results[Way.Lazy].Where(static (_, index) => index % Approach.PLACES == 1).Take(LAZY_TRIES).Concat(results[Way.NoSkills].Take(1)).Concat(results[Way.Plan])
            .TakeWhile(static result => result.CurrentStars == 0).Count() + 1;

    private static string Describe(IEnumerable<BattleResult> battles) =>
        $"{GetDestruction(battles),3:F0} % {string.Concat(battles.Select(static result => result.CurrentStars))} {battles.Average(static result => result.BattleEndTime) / Scheduler.FIXED_FPS,3:F0} s";

    private static double GetDestruction(IEnumerable<BattleResult> battles) => battles.Select(static result => result.CurrentValue).DefaultIfEmpty().Average();

    private static int GetShare(IEnumerable<BattleResult> battles, int stars) => battles.Count(result => result.CurrentStars >= stars) * 100 / Math.Max(1, battles.Count());

    /// <summary>Of the battles, in percent: those that earn the reward for the best time. It takes all stars.</summary>
    private static int GetFastShare(StoryStage stage, IEnumerable<BattleResult> battles) => ClearTimeReward.GetList(stage.Id)[^1] is var best
        ? battles.Count(result => result.CurrentStars == BattleResult.MAX_STARS && best.IsEarned(result.BattleEndTime)) * 100 / battles.Count()
        : 0;

    private class Fight(StoryStage stage, Way way, Plan plan, int seed)
    {
        public StoryStage Stage => stage;

        public Way Way => way;

        public BattleResult? Result { get; private set; }

        public static IEnumerable<Fight> CreateAll(StoryStage stage, bool isForgiving)
        {
            if (Plan.Find(stage.Id) is { } plan)
            {
                for (var seed = 1; seed <= BATTLES; seed++)
                {
                    yield return new(stage, Way.Plan, plan, seed);
                    yield return new(stage, Way.NoSkills, plan.WithoutSkills(), seed);
                    yield return new(stage, Way.WrongSide, plan.Turn(1 + seed % 3), seed);
                }
            }
            var team = stage.StrongestTeam.ConvertAll(static card => card.Type.NameShort!);
            var sameTeam = stage.Cards.Where(static card => card.Exp > 0).Select(static card => card.Type.NameShort!).ToList();
            var evolved = stage.Evolve();
            foreach (var approach in Approach.All)
            {
                yield return new(stage, Way.Lazy, Plan.Lazy(team, approach), 1);
                if (isForgiving && sameTeam.Count > 0)
                    yield return new(stage, Way.SameTeam, Plan.Lazy(sameTeam, approach), 1);
                if (stage.IsBoss)
                    yield return new(evolved, Way.Evolved, Plan.Lazy(team, approach), 1);
            }
        }

        public void Run() => Result = PlannedBattle.Fight(stage, plan, seed);
    }
}
