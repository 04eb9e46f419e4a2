namespace Tovari.Battles;

/// <summary>
/// Searches for a plan, and for levels of the weapons in a stage's town, with which the stage passes <see cref="StageBalanceCheck"/>. Doesn't change
/// any files.
/// </summary>
public class StageDefenceTuner
{
    private const int ROUND_COUNT = 12;
    private const int TRIES_PER_ROUND = 5;
    private const int PLAN_SEARCH_ROUNDS = 10;

    /// <summary>Penalty for each fault, in addition to its <see cref="StageBalanceCheck.Fault.Excess"/>.</summary>
    private const double FAULT_PENALTY = 20;

    private readonly StoryStage stage;
    private readonly string townFile;

    /// <summary>The original content of the file: a player whose field is the town.</summary>
    private readonly byte[] serializedOwner;

    private readonly Random random = new();

    /// <summary>The master IDs of the weapons in the original town.</summary>
    private readonly List<int> weaponMasterIds;

    private StageDefenceTuner(StoryStage stage)
    {
        this.stage = stage;
        townFile = AllStoryData.StageIdToFilename(stage.Id);
        serializedOwner = GameContent.GetBytes(townFile);
        weaponMasterIds = [.. ReadOwner().Field.MapElements.Where(IsWeapon).Select(static element => element.GetId()).Distinct()];
    }

    /// <summary>Prints the weapons that need another level, the plan, and the remaining faults.</summary>
    public static int Run(int stageId)
    {
        var tuner = new StageDefenceTuner(Story.GetStage(stageId));
        var best = tuner.FindBest();
        foreach (var (id, change) in best.LevelChanges.Where(static arm => arm.Value != 0))
        {
            var master = Master<MapElementMaster>.Get(id);
            Console.WriteLine($"# {(VKBuildingType)master.BuildingType} {master.Level + 1} -> {master.Level + 1 + change}");
        }
        Console.Write(best.Plan);
        best.Faults.ForEach(static fault => Console.WriteLine("# " + fault));
        return Math.Min(best.Faults.Count, 1);
    }

    /// <summary>Returns whether the tuner changes the level of the element. Walls and the castle count as weapons, too.</summary>
    private static bool IsWeapon(MapElement element) => element is DefenceBuilding or Trap or Wall or Castle;

    private Trial FindBest()
    {
        var noLevelChanges = weaponMasterIds.ToDictionary(static id => id, static _ => 0);
        var best = TestTown(noLevelChanges, Plan.ReadForStage(stage.Id) ?? new PlanFinder(stage, random.Next()).Find(2 * PLAN_SEARCH_ROUNDS, null), double.PositiveInfinity);
        for (var round = 0; round < ROUND_COUNT && best.Faults.Count > 0; round++)
        {
            // Faults other than "Too easy" may only need a better plan.
            if (round % 2 == 0 && best.Faults.Exists(static fault => !fault.Text.StartsWith("Too easy", StringComparison.Ordinal)))
                TryTown(best.LevelChanges, FindPlan(best));
            for (var i = 0; i < TRIES_PER_ROUND && best.Faults.Count > 0; i++)
                TryTown(MutateLevelChanges(best), best.Plan);
            // A changed town may need another plan.
            if (best.Faults.Count > 0 && MutateLevelChanges(best) is var other)
                TryTown(other, FindPlan(best with { LevelChanges = other }));
        }
        return best;

        void TryTown(Dictionary<int, int> levelChanges, Plan plan)
        {
            var trial = TestTown(levelChanges, plan, best.Penalty);
            if (trial.Penalty < best.Penalty)
                best = trial;
        }
    }

    private Plan FindPlan(Trial trial)
    {
        ReplaceTown(trial.LevelChanges);
        return new PlanFinder(stage, random.Next()).Find(PLAN_SEARCH_ROUNDS, trial.Plan);
    }

    /// <param name="maxPenalty">If the lazy attacks alone cause this penalty, the remaining battles are skipped.</param>
    private Trial TestTown(Dictionary<int, int> levelChanges, Plan plan, double maxPenalty)
    {
        ReplaceTown(levelChanges);
        var changePenalty = levelChanges.Values.Sum(Math.Abs) * 0.1;
        var faults = StageBalanceCheck.FindFaultsOfPlan(stage, plan, found => SumPenalties(found) >= maxPenalty);
        return new(levelChanges, plan, faults, SumPenalties(faults) + changePenalty);

        static double SumPenalties(List<StageBalanceCheck.Fault> faults) => faults.Sum(static fault => FAULT_PENALTY + fault.Excess);
    }

    /// <summary>Returns the level changes of the trial after moving all weapons, or those with one master ID, up or down by one level.</summary>
    private Dictionary<int, int> MutateLevelChanges(Trial trial)
    {
        var isEasy = trial.Faults.Exists(static fault => fault.Text.StartsWith("Too easy", StringComparison.Ordinal));
        var isHard = trial.Faults.Exists(static fault => fault.Text.StartsWith("Too hard", StringComparison.Ordinal));
        var step = isEasy == isHard ? random.Next(2) * 2 - 1 : isEasy ? 1 : -1;
        // The index of the weapon to change; -1 for all.
        var changedWeaponIndex = random.Next(3) == 0 ? -1 : random.Next(weaponMasterIds.Count);
        return weaponMasterIds.Index().ToDictionary(static weapon => weapon.Item, weapon =>
            trial.LevelChanges[weapon.Item] is var change && (changedWeaponIndex < 0 || changedWeaponIndex == weapon.Index) && Master<MapElementMaster>.Exists(weapon.Item + change + step)
                ? change + step : change);
    }

    private Player ReadOwner() => SerializeUtils.GetObject<Player>(serializedOwner)!;

    /// <summary>Replaces the stage's town for all later battles: changes the levels of its weapons.</summary>
    private void ReplaceTown(Dictionary<int, int> levelChanges)
    {
        var (owner, field) = (ReadOwner(), new Field());
        foreach (var element in owner.Field.MapElements)
        {
            // A building's master ID increases by 1 with each level.
            var built = MapElement.InstantiateFromMaster(field, element.GetId() + levelChanges.GetValueOrDefault(element.GetId()), element.MapPosition, findEmpty: true, nullIfNoSpace: true)!;
            built.SetSequenceId(field);
            (built as ResourceProduceBuilding)?.StopProduce();
            if (built is IBarrack barrack)
                barrack.Card = ((IBarrack)element).Card;
        }
        owner.Field = field;
        GameContent.ReplaceFile(townFile, SerializeUtils.GetByteArray(owner));
    }

    /// <param name="LevelChanges">The level change of each weapon, by its master ID.</param>
    private record Trial(Dictionary<int, int> LevelChanges, Plan Plan, List<StageBalanceCheck.Fault> Faults, double Penalty);
}
