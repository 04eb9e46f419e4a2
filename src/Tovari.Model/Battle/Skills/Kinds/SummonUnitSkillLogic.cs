/*
 * Sends reinforcement units onto the map over time, marching through the headquarters towards the
 * castle. The constructor queues one card per unit, Execute calculates when and where units
 * appear, and a task that runs every frame pairs due positions with queued cards. summonQueue
 * doubles as the state: it is non-null only while the march is running. Complete ends the march,
 * either after the last unit or when the skill is destroyed.
 */
namespace Tovari;

/// <summary>Lets reinforcements march towards the castle. They start at the edge of the map behind the headquarters.</summary>
public class SummonUnitSkillLogic : SkillLogic
{
    /// <summary>
    /// One entry per unit, in marching order: two units of card A and one of B give A, A, B. Units
    /// of one card share the same copy.
    /// </summary>
    private readonly Queue<Card> summonContentsQueue = new();
    private readonly Dictionary<CardBranch, int> branchCounts = [];
    private readonly int velocity;

    /// <summary>Positions of the next units, by the frame in which they appear.</summary>
    private PriorityQueue<int, Pair<VectorFixedPoint2[], int>>? summonQueue;
    private VectorFixedPoint2 summonDirectionVec;
    private int totalSummonGameTime;
    private bool isShaked;

    /// <summary>
    /// Accepts only an owner of type SkillLogicOwnerGeneralForReinforce, since speed, cards and
    /// strength come from it; any other owner throws.
    /// </summary>
    public SummonUnitSkillLogic(SkillActivation activation) : base(activation)
    {
        if (owner is not SkillLogicOwnerGeneralForReinforce general)
            throw new ArgumentException($"Unexpected Owner [{owner?.GetType().Name}]");
        velocity = general.AssaultVelocity;
        foreach (var (card, count) in general.SummonContents.OrderBy(static content => content.t1, ReinforcementOrder.Instance))
        {
            // Change the strength of a copy, because the card belongs to the player.
            var copy = card.Clone();
            copy.SetParameterPercentage(general.ParameterPercentage);
            for (var i = 0; i < count; i++)
                summonContentsQueue.Enqueue(copy);
            // Sums up cards of the same branch: 3 units of one and 2 of another give 5.
            branchCounts[card.Type.Branch] = branchCounts.GetValueOrDefault(card.Type.Branch) + count;
        }
    }

    /// <summary>Sorts cards by the order in which their units march in.</summary>
    private class ReinforcementOrder : IComparer<Card>
    {
        public static readonly ReinforcementOrder Instance = new();

        public int Compare(Card? x, Card? y) => BranchOrder.SortForSummonUnitsSkill(x!, y!);
    }

    public override int EffectFrame => 0;

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    public override void Execute()
    {
        // A second call during the march would restart it with the remaining cards, so it is
        // ignored.
        if (summonQueue != null)
            return;
        battlePlayer.BattleResult.UsedReinforcements = true;
        var count = summonContentsQueue.Count;
        summonQueue = new PriorityQueue<int, Pair<VectorFixedPoint2[], int>>(count);
        var hqPosition = field.HQ!.Position;
        var goal = GetGoal();
        var offset = goal - hqPosition;
        // Movement per frame towards the goal. An offset of (30, 40) has magnitude 50, so a
        // velocity of 10 gives (6, 8), which the shift then scales down from fixed-point units.
        var step = offset * velocity / offset.Magnitude >> FixedPoint.FP;
        summonDirectionVec = offset.Normalized;
        // Goes back from the headquarters by as many steps as lead to the edge, so the units pass
        // the headquarters on their way.
        var start = hqPosition - step * GetFramesFromEdge(hqPosition, step);
        var baseTime = battlePlayer.Scheduler.GameTime + 1;
        if (battlePlayer.AssaultSkillLogic is { IsEnableAfterSummon: true } assault)
        {
            FormationHelper.GetTriangleFormationFixedPositionsSimulatedAssaultSkill(
                field, start, goal - start, velocity, summonQueue, baseTime, count, FormationAdjustType.OnMap, assault);
        }
        else
        {
            FormationHelper.GetTriangleFormationFixedPositionsDelayed(
                field, start, step, summonQueue, baseTime, count, FormationAdjustType.OnMap, false, velocity);
        }
        // Frames between the first possible appearance and the last one: with a base time of 101
        // and a last key of 161, 60. Appending baseTime keeps Max from throwing on an empty queue
        // and gives 0.
        totalSummonGameTime = summonQueue.Select(static entry => entry.Key).Append(baseTime).Max() - baseTime;
        battlePlayer.Scheduler.AddTask(1, ProcessSummonQueue);
    }

    protected override void DestroyInternal() => Complete();

    /// <summary>
    /// Falls back to the middle of the map without a castle. Called again for each summoned unit,
    /// so the goal can differ from the one used in Execute.
    /// </summary>
    private VectorFixedPoint2 GetGoal() => field.Castle?.Position ?? new VectorFixedPoint2(Field.EXPECTED_WIDTH / 2, Field.EXPECTED_HEIGHT / 2);

    /// <summary>Returns how many frames a unit needs from the edge of the map to the headquarters.</summary>
    private static FixedPoint GetFramesFromEdge(VectorFixedPoint2 hqPosition, VectorFixedPoint2 step)
    {
        var frames = FixedPoint.MAX_VALUE;
        foreach (var (hqCoordinate, speed) in new[] { (hqPosition.x, step.x), (hqPosition.y, step.y) })
        {
            // Without movement on this axis its borders are never reached, and the division below
            // would be by zero.
            if (speed == FixedPoint.ZERO)
                continue;
            foreach (var border in new[] { FixedPoint.HALF, FixedPoint.Create(Field.EXPECTED_WIDTH) - FixedPoint.HALF })
            {
                // Negative times belong to borders ahead of the headquarters and are skipped; the
                // smallest remaining one is the edge behind it. A coordinate of 10 and a speed of
                // 0.5 reach the border at 0.5 after 19 frames.
                var time = (hqCoordinate - border) / speed;
                if (time >= FixedPoint.ZERO && time < frames)
                    frames = time;
            }
        }
        return frames;
    }

    private void ProcessSummonQueue()
    {
        if (summonQueue is not { Count: > 0 })
        {
            Complete();
            return;
        }
        // The shake is reported once, at the first update, with the length of the whole march.
        if (!isShaked)
        {
            isShaked = true;
            field.ShakeObservers.Execute(new ShakeOwnerFromSummonUnitSkill("SummonUnitSkill", totalSummonGameTime, branchCounts));
        }
        // Several units can be due in the same frame, hence the loop. Both queues shrink together,
        // so cards keep their marching order.
        while (summonQueue.Count > 0 && summonQueue.Peek().Key <= battlePlayer.Scheduler.GameTime)
            Summon(summonContentsQueue.Dequeue(), summonQueue.Dequeue().Value.t1);
        if (summonQueue.Count == 0)
            Complete();
    }

    /// <param name="positions">
    /// The position where the unit appears and, if the assault skill also accelerates reinforcements, the one where its run began.
    /// </param>
    private void Summon(Card card, VectorFixedPoint2[] positions)
    {
        var isAssaulting = card.IsAssaultOnReinforece;
        var unit = new Unit(field, card, BattleSide.Attacker, positions[0], isAssaulting, false) { BattleUnitType = BattleUnitType.Reinforcement };
        // Only units that run straight get the marching speed. When that algorithm is destroyed,
        // they return to the normal speed of their card.
        if (unit.Algorithm is BaseStraightMoveAlgorithm runAlgorithm)
        {
            runAlgorithm.SetBaseMoveDirection(summonDirectionVec, GetGoal(), 0);
            unit.VelocityValue.BaseValue = velocity;
            runAlgorithm.OnDestroyObservers += () => unit.VelocityValue.BaseValue = card.Velocity(battlePlayer.AttackerPlayer, battlePlayer.Team);
        }
        if (isAssaulting && battlePlayer.AssaultSkillLogic is { IsEnableAfterSummon: true } assault)
        {
            // Two positions mean that the assault was already included in the run, so only its
            // effect display is turned off. With one position, the unit is excluded from the
            // assault skill.
            if (positions.Length > 1)
                unit.AssaultEffectObservers.IsEnable = false;
            else
                assault.AddIgnoreUnit(unit);
        }
        // Comes last, so that the unit enters the field with speed and assault state already set.
        field.PutUnit(unit, true);
    }

    private void Complete()
    {
        // Both ProcessSummonQueue and DestroyInternal may get here, so a repeated call must do
        // nothing. If the skill is destroyed early, units still queued never appear.
        if (summonQueue == null)
            return;
        field.SafeRemoveTask(ProcessSummonQueue);
        summonQueue = null;
        summonContentsQueue.Clear();
    }
}
