namespace Tovari.Battles;

/// <summary>
/// Arms the town of a stage until it keeps the rules of <see cref="StageProof"/>: tries other levels of its weapons, and other plans for
/// what comes of it.
/// </summary>
public class TownArmer
{
    private const int ROUNDS = 12;
    private const int TRIES = 5;
    private const int ROUNDS_OF_PLANS = 10;

    /// <summary>So much counts each fault, however small, beside the points that it is away from its limit.</summary>
    private const double FAULT = 20;

    private readonly StoryStage stage;
    private readonly string file;
    private readonly byte[] town;
    private readonly Random random = new();

    /// <summary>By their masters, those of the written town.</summary>
    private readonly List<int> weapons;

    private TownArmer(StoryStage stage)
    {
        this.stage = stage;
        file = AllStoryData.StageIdToFilename(stage.Id);
        town = GameContent.GetBytes(file);
        weapons = [.. Read().Field.MapElements.Where(IsWeapon).Select(static element => element.GetId()).Distinct()];
    }

    /// <summary>Prints the weapons that need another level, the plan, and what is still wrong.</summary>
    public static int Run(int stageId)
    {
        var armer = new TownArmer(Story.GetStage(stageId));
        var best = armer.Find();
        foreach (var (id, change) in best.Arms.Where(static arm => arm.Value != 0))
        {
            var master = Master<MapElementMaster>.Get(id);
            Console.WriteLine($"# {(VKBuildingType)master.BuildingType} {master.Level + 1} -> {master.Level + 1 + change}");
        }
        Console.Write(best.Plan);
        best.Faults.ForEach(static fault => Console.WriteLine("# " + fault));
        return Math.Min(best.Faults.Count, 1);
    }

    /// <summary>Or what it protects: a castle that falls too early needs better walls.</summary>
    private static bool IsWeapon(MapElement element) => element is DefenceBuilding or Trap or Wall or Castle;

    private Trial Find()
    {
        var none = weapons.ToDictionary(static id => id, static _ => 0);
        var best = Test(none, Plan.Find(stage.Id) ?? new PlanFinder(stage, random.Next()).Find(2 * ROUNDS_OF_PLANS, null), double.PositiveInfinity);
        for (var round = 0; round < ROUNDS && best.Faults.Count > 0; round++)
        {
            // What is too hard may only lack a good plan.
            if (round % 2 == 0 && best.Faults.Exists(static fault => !fault.Text.StartsWith("Too easy", StringComparison.Ordinal)))
                Try(best.Arms, FindPlan(best));
            for (var i = 0; i < TRIES && best.Faults.Count > 0; i++)
                Try(Change(best), best.Plan);
            // Another town may need another plan before it shows what it is worth.
            if (best.Faults.Count > 0 && Change(best) is var other)
                Try(other, FindPlan(best with { Arms = other }));
        }
        return best;

        void Try(Dictionary<int, int> arms, Plan plan)
        {
            var trial = Test(arms, plan, best.Badness);
            if (trial.Badness < best.Badness)
                best = trial;
        }
    }

    private Plan FindPlan(Trial trial)
    {
        Build(trial.Arms);
        return new PlanFinder(stage, random.Next()).Find(ROUNDS_OF_PLANS, trial.Plan);
    }

    /// <param name="least">Nobody wants to know more of what is worse.</param>
    private Trial Test(Dictionary<int, int> arms, Plan plan, double least)
    {
        Build(arms);
        var changes = arms.Values.Sum(Math.Abs) * 0.1;
        var faults = StageProof.Judge(stage, plan, found => Sum(found) >= least);
        return new(arms, plan, faults, Sum(faults) + changes);

        static double Sum(List<StageProof.Fault> faults) => faults.Sum(static fault => FAULT + fault.Excess);
    }

    /// <summary>One kind of weapon, or all, a level up or down.</summary>
    private Dictionary<int, int> Change(Trial trial)
    {
        var isEasy = trial.Faults.Exists(static fault => fault.Text.StartsWith("Too easy", StringComparison.Ordinal));
        var isHard = trial.Faults.Exists(static fault => fault.Text.StartsWith("Too hard", StringComparison.Ordinal));
        var step = isEasy == isHard ? random.Next(2) * 2 - 1 : isEasy ? 1 : -1;
        var only = random.Next(3) == 0 ? -1 : random.Next(weapons.Count);
        return weapons.Index().ToDictionary(static weapon => weapon.Item, weapon =>
            trial.Arms[weapon.Item] is var change && (only < 0 || only == weapon.Index) && Master<MapElementMaster>.Exists(weapon.Item + change + step)
                ? change + step : change);
    }

    private Player Read() => SerializeUtils.GetObject<Player>(town)!;

    /// <summary>From now on the stage has these weapons.</summary>
    private void Build(Dictionary<int, int> arms)
    {
        var (owner, field) = (Read(), new Field());
        foreach (var element in owner.Field.MapElements)
        {
            var built = MapElement.InstantiateFromMaster(field, element.GetId() + arms.GetValueOrDefault(element.GetId()), element.MapPosition, true, false, false, true)!;
            built.SetSequenceId(field);
            (built as ResourceProduceBuilding)?.StopProduce();
            if (built is IBarrack barrack)
                barrack.Card = ((IBarrack)element).Card;
        }
        owner.Field = field;
        GameContent.Try(file, SerializeUtils.GetByteArray(owner));
    }

    /// <param name="Arms">The change of each weapon's level.</param>
    private record Trial(Dictionary<int, int> Arms, Plan Plan, List<StageProof.Fault> Faults, double Badness);
}
