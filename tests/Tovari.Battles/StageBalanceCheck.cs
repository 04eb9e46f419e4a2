namespace Tovari.Battles;

/// <summary>
/// Checks that every stage rewards planning. The stage's plan must win all stars, and destroy clearly more than without its skills or from another
/// side. The lazy attack, which places all platoons at once next to each other and uses no skills, must not often win two stars and, in a chapter's
/// last stage, hardly ever one. The first two stages must be easy instead. In score events and raid boss events, the plan only has to earn a better
/// grade than the lazy attack.
/// </summary>
public static class StageBalanceCheck
{
    public static readonly int THREAD_COUNT = Environment.ProcessorCount;

    /// <summary>Number of battles with each plan, each with another seed and slightly different positions.</summary>
    public const int BATTLES_PER_PLAN = 6;

    private const int EASY_STAGE_COUNT = 2;

    /// <summary>Number of lazy attacks after which <see cref="CountTriesForStar"/> continues with better attacks.</summary>
    private const int MAX_LAZY_TRIES = 3;

    /// <summary>Highest number of battles that a player who begins with lazy attacks may need for the first star of a stage.</summary>
    private const int MAX_TRIES_FOR_STAR = 6;

    /// <summary>Lowest share of a plan's battles that win all stars, in percent. The others may fail by bad luck or imprecise placement.</summary>
    private const int MIN_FULL_VICTORY_SHARE = 80;

    /// <summary>Highest share of lazy attacks that win two stars, in percent.</summary>
    private const int MAX_LAZY_SHARE_WITH_TWO_STARS = 25;

    /// <summary>Highest share of lazy attacks that win a star in a chapter's last stage, in percent.</summary>
    private const int MAX_LAZY_SHARE_WITH_STAR = 10;

    /// <summary>Lowest share of a plan's battles that earn the reward for the best time, in percent.</summary>
    private const int MIN_FAST_PLAN_SHARE = 60;

    /// <summary>
    /// Highest share of simpler attacks (without skills, from another side, or lazy) that earn the reward for the best time, in percent.
    /// </summary>
    private const int MAX_FAST_SHARE_OF_OTHER_ATTACKS = 15;

    /// <summary>How much more a plan must destroy than the same plan without skills or from another side, in percent of the buildings.</summary>
    private const int MIN_DESTRUCTION_DIFFERENCE = 15;

    /// <summary>
    /// How much more a plan may destroy than the same plan without skills, in percent of the buildings. With a greater difference, positions and
    /// order would hardly matter.
    /// </summary>
    private const int MAX_DIFFERENCE_BY_SKILLS = 60;

    /// <summary>Highest share of attacks with all skills and the general's ability, but without a plan, that win all stars, in percent.</summary>
    private const int MAX_STORM_VICTORY_SHARE = 50;

    /// <summary><see cref="MAX_STORM_VICTORY_SHARE"/> for the last stage of each chapter.</summary>
    private const int MAX_STORM_VICTORY_SHARE_IN_LAST_STAGE = 25;

    /// <summary>
    /// How much more plans must destroy on average with the headquarters at their planned position than far away, in percent of the buildings.
    /// </summary>
    private const int MIN_DIFFERENCE_BY_CAMP = 6;

    /// <summary>
    /// How much more the plans without skills must destroy with a trained first general than with an untrained one, in percent of the buildings.
    /// </summary>
    private const int MIN_DIFFERENCE_BY_GENERAL = 4;

    /// <summary>Lower than <see cref="MIN_DIFFERENCE_BY_GENERAL"/>, because the plans place the headquarters where the first general helps.</summary>
    private const int MIN_DIFFERENCE_BY_OTHER_GENERALS = 2;

    /// <summary>Highest share of plans that use the same card, in percent.</summary>
    private const int MAX_PLAN_SHARE_PER_CARD = 60;

    private const int TRAINED_GENERAL_LEVEL = 50;

    private enum AttackKind
    {
        Plan,
        NoSkills,
        WrongSide,
        Lazy,
        /// <summary>The lazy attack with all skills and the general's ability.</summary>
        Storm,
        /// <summary>The plan without skills, but with the trained first general.</summary>
        General,
        /// <summary>The plan without skills, but with another trained general.</summary>
        OtherGeneral,
        /// <summary>The plan without skills, with the trained first general and distant headquarters.</summary>
        FarCamp,
        /// <summary>The lazy attack with the cards from the previous stage, without new ones.</summary>
        SameTeam,
        /// <summary>The lazy attack with evolved cards.</summary>
        Evolved,
    }

    /// <param name="Excess">Severity of the fault. For a measured value, its distance from the limit.</param>
    public readonly record struct Fault(string Text, double Excess);

    /// <summary>Prints the results of each stage with its faults, and returns the faults.</summary>
    /// <param name="onlyStage">The ID of a stage; 0 for all.</param>
    public static List<string> Run(int onlyStage)
    {
        var stages = Story.Stages.Select(static (stage, index) => (Stage: stage, IsEasy: index < EASY_STAGE_COUNT)).Where(entry => onlyStage == 0 || entry.Stage.Id == onlyStage).ToList();
        var fights = stages.SelectMany(static entry => Fight.CreateAll(entry.Stage, entry.IsEasy, Plan.ReadForStage(entry.Stage.Id))).ToList();
        Run(fights);
        var (faults, tries) = (new List<string>(), 0);
        foreach (var (stage, isEasy) in stages)
        {
            var results = GroupByAttackKind(fights.Where(fight => fight.Stage.Id == stage.Id && fight.AttackKind != AttackKind.OtherGeneral));
            Console.WriteLine($"{stage.Id,5}  {string.Join("  ", results.Select(static attack => $"{attack.Key} {Describe(attack)}"))}  {AllStoryData.GetStageById(stage.Id).name}");
            if (ScoreRules.GetForStage(stage.Id) is { } rules)
                Console.WriteLine("       " + string.Join("  ", results.Select(attack => (attack.Key, Usual: rules.GetMedian(attack))).Select(static attack => $"{attack.Key} {attack.Usual.Score} {attack.Usual.Grade}")));
            // If the stage has no plan, only that is reported, because rules about plans would fail as well.
            foreach (var fault in results.Contains(AttackKind.Plan) ? FindFaults(stage, isEasy, results) : [new($"The folder Plans has no plan for this stage. --find {stage.Id} searches for one", 1)])
            {
                Console.WriteLine("       " + fault.Text);
                faults.Add($"--stage {stage.Id}: {fault.Text}");
            }
            tries += CountTriesForStar(results);
        }
        if (onlyStage == 0)
        {
            foreach (var fault in FindFaultsOfGenerals(fights).Concat(FindFaultsOfCards(stages.ConvertAll(static entry => entry.Stage))))
            {
                Console.WriteLine(fault.Text);
                faults.Add(fault.Text);
            }
        }
        Console.WriteLine($"{fights.Count} battles, {faults.Count} faults. A player who first tries simpler attacks and then the plans needs {tries} battles in all to win a star in each of the {stages.Count} stages.");
        return faults;
    }

    /// <summary>Returns the faults of a stage with this plan.</summary>
    /// <param name="isEnough">Receives the faults that the lazy attacks have revealed, and returns whether to skip the other battles.</param>
    public static List<Fault> FindFaultsOfPlan(StoryStage stage, Plan plan, Func<List<Fault>, bool> isEnough)
    {
        var isEasy = Story.Stages.Take(EASY_STAGE_COUNT).Any(first => first.Id == stage.Id);
        var fights = Fight.CreateAll(stage, isEasy, plan).Where(static fight => fight.AttackKind is not (AttackKind.FarCamp or AttackKind.General or AttackKind.OtherGeneral)).ToList();
        var lazy = fights.FindAll(static fight => fight.AttackKind == AttackKind.Lazy);
        Run(lazy);
        if (!isEasy && FindFaults(stage, isEasy, GroupByAttackKind(lazy)).Where(static fault => fault.Text.Contains("lazy attack")).ToList() is var found && isEnough(found))
            return found;
        Run(fights.FindAll(static fight => fight.AttackKind != AttackKind.Lazy));
        return [.. FindFaults(stage, isEasy, GroupByAttackKind(fights))];
    }

    /// <summary>Returns whether the battle earns the reward for the best time, which requires all stars.</summary>
    public static bool IsFast(StoryStage stage, BattleResult result) =>
        result.CurrentStars == BattleResult.MAX_STARS && ClearTimeReward.GetList(stage.Id)[^1].IsEarned(result.BattleEndTime);

    private static void Run(List<Fight> fights) => Parallel.ForEach(fights, new ParallelOptions { MaxDegreeOfParallelism = THREAD_COUNT }, static fight => fight.Run());

    private static ILookup<AttackKind, BattleResult> GroupByAttackKind(IEnumerable<Fight> fights) => fights.ToLookup(static fight => fight.AttackKind, static fight => fight.Result!);

    private static IEnumerable<Fault> FindFaults(StoryStage stage, bool isEasy, ILookup<AttackKind, BattleResult> results)
    {
        Fault[] rules = ScoreRules.GetForStage(stage.Id) is { } score ? CheckEventStage(score, results) : isEasy ? CheckEasyStage(results) : Check(stage, results);
        // The array has an entry for each rule. The excess is positive only if the rule is broken.
        return rules.Where(static rule => rule.Excess > 0);
    }

    private static Fault[] CheckEasyStage(ILookup<AttackKind, BattleResult> results) =>
    [
        new($"Too hard: the plan wins all stars in less than {MIN_FULL_VICTORY_SHARE} % of its battles", MIN_FULL_VICTORY_SHARE - GetShareWithStars(results[AttackKind.Plan], 3)),
        new("Too hard for one of the first stages: less than 90 % of the attacks without a plan win a star", 90 - GetShareWithStars(results[AttackKind.Lazy], 1)),
        new("Too easy: more than half of the attacks that use neither a plan nor new cards win all stars", GetShareWithStars(results[AttackKind.SameTeam], 3) - 50),
    ];

    /// <summary>Checks that the plan earns a better grade than the lazy attack.</summary>
    private static Fault[] CheckEventStage(ScoreRules rules, ILookup<AttackKind, BattleResult> results) =>
        // FindFaultsOfPlan first simulates only the lazy attacks. Until the plan has been simulated, there is no score to compare with.
        [new("The plan earns no better grade than an attack without planning", results.Contains(AttackKind.Plan) ? 1 + (int)rules.GetMedian(results[AttackKind.Lazy]).Grade - (int)rules.GetMedian(results[AttackKind.Plan]).Grade : 1)];

    private static Fault[] Check(StoryStage stage, ILookup<AttackKind, BattleResult> results)
    {
        var (planned, unskilled) = (GetMeanDestruction(results[AttackKind.Plan]), GetMeanDestruction(results[AttackKind.NoSkills]));
        var maxStormVictories = stage.IsLastOfChapter ? MAX_STORM_VICTORY_SHARE_IN_LAST_STAGE : MAX_STORM_VICTORY_SHARE;
        Fault[] rules =
        [
            new($"Too hard: the plan wins all stars in less than {MIN_FULL_VICTORY_SHARE} % of its battles", MIN_FULL_VICTORY_SHARE - GetShareWithStars(results[AttackKind.Plan], 3)),
            new($"Too easy: more than {MAX_LAZY_SHARE_WITH_TWO_STARS} % of the lazy attacks (without a plan or skills) win two stars", GetShareWithStars(results[AttackKind.Lazy], 2) - MAX_LAZY_SHARE_WITH_TWO_STARS),
            new($"Too easy: more than {maxStormVictories} % of the attacks without a plan, but with skills and the horn, win all stars", GetShareWithStars(results[AttackKind.Storm], 3) - maxStormVictories),
            new("Skills make too little difference", unskilled + MIN_DESTRUCTION_DIFFERENCE - planned),
            new("Skills make too much difference", planned - unskilled - MAX_DIFFERENCE_BY_SKILLS),
            new("The side of the attack makes too little difference", GetMeanDestruction(results[AttackKind.WrongSide]) + MIN_DESTRUCTION_DIFFERENCE - planned),
            new($"The plan earns the reward for the best time in less than {MIN_FAST_PLAN_SHARE} % of its battles", MIN_FAST_PLAN_SHARE - GetFastShare(stage, results[AttackKind.Plan])),
            new($"More than {MAX_FAST_SHARE_OF_OTHER_ATTACKS} % of the attacks without a good plan earn the reward for the best time",
                GetFastShare(stage, results[AttackKind.NoSkills].Concat(results[AttackKind.WrongSide]).Concat(results[AttackKind.Lazy])) - MAX_FAST_SHARE_OF_OTHER_ATTACKS),
            new($"Too hard: a player who first tries simpler attacks and then the plan needs more than {MAX_TRIES_FOR_STAR} battles in all to win a star", CountTriesForStar(results) - MAX_TRIES_FOR_STAR),
        ];
        return !stage.IsLastOfChapter ? rules :
        [
            .. rules,
            new($"Too easy for a chapter's last stage: more than {MAX_LAZY_SHARE_WITH_STAR} % of the lazy attacks (without a plan or skills) win a star", GetShareWithStars(results[AttackKind.Lazy], 1) - MAX_LAZY_SHARE_WITH_STAR),
            new("Too hard: less than 30 % of the attacks with evolved cards, but without a plan, win a star", 30 - GetShareWithStars(results[AttackKind.Evolved], 1)),
        ];
    }

    /// <summary>
    /// Checks how much generals help, on average over all stages, because in some stages the fight is too far from the headquarters for the general
    /// to matter.
    /// </summary>
    private static IEnumerable<Fault> FindFaultsOfGenerals(List<Fight> fights)
    {
        var results = GroupByAttackKind(fights);
        var (withUntrainedGeneral, withTrainedGeneral) = (GetMeanDestruction(results[AttackKind.NoSkills]), GetMeanDestruction(results[AttackKind.General]));
        Console.WriteLine($"Average destruction by the plans without skills: {withUntrainedGeneral:F1} % with an untrained general, {withTrainedGeneral:F1} % with a trained one, {GetMeanDestruction(results[AttackKind.FarCamp]):F1} % with a trained one whose camp is far away");
        var others = fights.Where(static fight => fight.AttackKind == AttackKind.OtherGeneral).GroupBy(static fight => fight.General)
            .Select(static general => (general.Key.Name, Destroyed: GetMeanDestruction(general.Select(static fight => fight.Result!)))).ToList();
        Console.WriteLine($"Average destruction by the plans without skills, with each of the other generals: {string.Join(", ", others.Select(static other => $"{other.Name} {other.Destroyed:F1} %"))}");
        Fault[] rules =
        [
            new("The position of the camp makes too little difference", GetMeanDestruction(results[AttackKind.FarCamp]) + MIN_DIFFERENCE_BY_CAMP - withTrainedGeneral),
            new("Generals make too little difference", withUntrainedGeneral + MIN_DIFFERENCE_BY_GENERAL - withTrainedGeneral),
            .. others.Select(other => new Fault($"{other.Name} helps too little to be worth his price", withUntrainedGeneral + MIN_DIFFERENCE_BY_OTHER_GENERALS - other.Destroyed)),
        ];
        return rules.Where(static rule => rule.Excess > 0);
    }

    /// <summary>Checks that each card is used by at least one plan, and that no card is used by too many.</summary>
    private static List<Fault> FindFaultsOfCards(List<StoryStage> stages)
    {
        var plans = stages.Select(static stage => Plan.ReadForStage(stage.Id)).OfType<Plan>().ToList();
        var counts = stages.SelectMany(static stage => stage.Cards).Select(static card => card.Type.NameShort!).Distinct()
            .Select(card => (Card: card, Plans: plans.Count(plan => plan.Platoons.Any(platoon => platoon.Card == card))))
            .OrderByDescending(static count => count.Plans).ToList();
        Console.WriteLine($"Number of plans that use each card, out of {plans.Count} plans: {string.Join(", ", counts.Select(static count => $"{count.Card} {count.Plans}"))}");
        return
        [
            .. counts.Where(static count => count.Plans == 0).Select(static count => new Fault($"No plan uses {count.Card}", 1)),
            .. counts.Select(count => new Fault($"More than {MAX_PLAN_SHARE_PER_CARD} % of the plans use {count.Card}", count.Plans * 100.0 / plans.Count - MAX_PLAN_SHARE_PER_CARD)).Where(static fault => fault.Excess > 0),
        ];
    }

    /// <summary>
    /// Returns how many battles a player needs for a star if he first tries the lazy attack, then the plan without skills, then the whole plan.
    /// </summary>
    private static int CountTriesForStar(ILookup<AttackKind, BattleResult> results) =>
        // Of the three lazy attacks at each edge, only the one from the middle counts.
        results[AttackKind.Lazy].Where(static (_, index) => index % AttackPosition.POSITIONS_PER_EDGE == 1).Take(MAX_LAZY_TRIES).Concat(results[AttackKind.NoSkills].Take(1)).Concat(results[AttackKind.Plan])
            .TakeWhile(static result => result.CurrentStars == 0).Count() + 1;

    /// <summary>Returns the average destruction, the stars of each battle and the average time, such as "87 % 332333 142 s".</summary>
    private static string Describe(IEnumerable<BattleResult> battles) =>
        $"{GetMeanDestruction(battles),3:F0} % {string.Concat(battles.Select(static result => result.CurrentStars))} {battles.Average(static result => result.BattleEndTime) / Scheduler.FIXED_FPS,3:F0} s";

    private static double GetMeanDestruction(IEnumerable<BattleResult> battles) => battles.Select(static result => result.CurrentValue).DefaultIfEmpty().Average();

    /// <summary>Returns the share of battles that win at least this many stars, in percent.</summary>
    private static int GetShareWithStars(IEnumerable<BattleResult> battles, int stars) => battles.Count(result => result.CurrentStars >= stars) * 100 / Math.Max(1, battles.Count());

    /// <summary>Returns the share of battles that earn the reward for the best time, in percent.</summary>
    private static int GetFastShare(StoryStage stage, IEnumerable<BattleResult> battles) =>
        battles.Count(result => IsFast(stage, result)) * 100 / Math.Max(1, battles.Count());

    private class Fight(StoryStage stage, AttackKind attackKind, Plan plan, int seed)
    {
        public StoryStage Stage => stage;

        public AttackKind AttackKind => attackKind;

        public GeneralType General => Master<GeneralType>.Get(plan.GeneralId);

        public BattleResult? Result { get; private set; }

        public static IEnumerable<Fight> CreateAll(StoryStage stage, bool isEasy, Plan? plan)
        {
            if (plan != null)
            {
                for (var seed = 1; seed <= BATTLES_PER_PLAN; seed++)
                {
                    yield return new(stage, AttackKind.Plan, plan, seed);
                    yield return new(stage, AttackKind.NoSkills, plan.WithoutSkills(), seed);
                    yield return new(stage, AttackKind.WrongSide, plan.Rotate(1 + seed % 3), seed);
                    yield return new(stage, AttackKind.FarCamp, plan.WithoutSkills().WithDistantCamp().WithGeneral(TRAINED_GENERAL_LEVEL), seed);
                    yield return new(stage, AttackKind.General, plan.WithoutSkills().WithGeneral(TRAINED_GENERAL_LEVEL), seed);
                    foreach (var general in Master<GeneralType>.GetList().Where(static general => general.IsObtainable && general.UnlockCost > 0))
                        yield return new(stage, AttackKind.OtherGeneral, plan.WithoutSkills().WithGeneral(TRAINED_GENERAL_LEVEL, general.Id), seed);
                }
            }
            var team = stage.StrongestTeam.ConvertAll(static card => card.Type.NameShort!);
            var sameTeam = stage.Cards.Where(static card => card.Exp > 0).Select(static card => card.Type.NameShort!).ToList();
            var evolved = stage.Evolve();
            foreach (var approach in AttackPosition.All)
            {
                yield return new(stage, AttackKind.Lazy, Plan.CreateLazyAttack(team, approach), 1);
                yield return new(stage, AttackKind.Storm, Plan.CreateStormAttack(team, approach), 1);
                if (isEasy && sameTeam.Count > 0)
                    yield return new(stage, AttackKind.SameTeam, Plan.CreateLazyAttack(sameTeam, approach), 1);
                if (stage.IsLastOfChapter)
                    yield return new(evolved, AttackKind.Evolved, Plan.CreateLazyAttack(team, approach), 1);
            }
        }

        public void Run() => Result = PlannedBattle.Fight(stage, plan, seed);
    }
}
