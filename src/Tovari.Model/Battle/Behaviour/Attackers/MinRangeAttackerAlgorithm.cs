namespace Tovari;

/// <summary>A behaviour for units that can't hit close targets. Prefers targets of the favourite kind, then those in range.</summary>
public partial class MinRangeAttackerAlgorithm : AStarOrDirectMoveAlgorithm
{
    // Frames between two searches for a better target while the unit doesn't attack.
    private const int TRY_RECALC_TIME = 23;

    private readonly CardFavorite favorite;
    private readonly FixedPoint minSqrDist;
    private readonly FixedPoint maxSqrDist;

    // Targets to which no path was found. FindBestTarget skips them.
    private readonly HashSet<FieldElement> unsuccessfulSet = [];

    private int recalcTime = TRY_RECALC_TIME;
    private int curPriority;
    private CostMode costMode;

    // Remaining frames in which the unit walks around walls instead of breaking them.
    private int notBreakableWallTime;

    /// <summary>Priorities by distance. <see cref="COUNT"/> is added for targets of the favourite kind, which come before all others.</summary>
    private enum Priorities
    {
        TOO_CLOSE,
        TOO_FAR,
        IN_RANGE,
        COUNT,
    }

    public MinRangeAttackerAlgorithm(Unit unit, CardFavorite favorite) : base(unit)
    {
        this.favorite = favorite;
        var type = unit.Card.Type;
        minSqrDist = FixedPoint.Create(type.MinRange * type.MinRange);
        maxSqrDist = FixedPoint.Create(type.MaxRange * type.MaxRange);
        costMode = base.GetAStarCostMode();
    }

    public override CardFavorite FavoriteTargetType => favorite;

    public override bool IsOverridable => true;

    protected override Units TargetUnits => Enemies;

    public override void DoAbility(FieldElement elem) => unit.Attack(elem);

    protected override CostMode GetAStarCostMode() => costMode;

    protected override void OnInvalidPath()
    {
        base.OnInvalidPath();
        if (target != null)
            unsuccessfulSet.Add(target);
        ClearPath();
    }

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        var state = base.Step(newPosition, isMoveMapPosition);
        if (state != AlgorithmState.None && path is { Count: > 0 })
            unsuccessfulSet.Clear();
        if (notBreakableWallTime >= 1 && --notBreakableWallTime == 0)
            costMode = base.GetAStarCostMode();
        if (state != AlgorithmState.Attack && unit.JumpStartTime == -1 && --recalcTime <= 0)
        {
            recalcTime = TRY_RECALC_TIME;
            TrySearchAlternativeTarget();
        }
        return state;
    }

    /// <summary>Looks for a better target. The unit still follows its path to the previous one.</summary>
    private void TrySearchAlternativeTarget()
    {
        if (target != null && !unit.IsInGracePeriod(target))
            SearchTarget(out _);
    }

    /// <summary>Returns null if the wall is too close to be hit. The unit then walks around walls for a while.</summary>
    protected override Wall? VerifyWallAttackable(Wall found)
    {
        if ((unit.GetNearestAttackablePosition(found) - unit.Position).SqrMagnitude >= FixedPoint.Create(unit.MinRange * unit.MinRange))
            return found;
        if (costMode != CostMode.NotBreakableWall)
        {
            costMode = CostMode.NotBreakableWall;
            notBreakableWallTime = RandomUtils.Range(50, 150);
            ForceRecalculate();
        }
        return null;
    }

    private int GetPriority(FieldElement elem) => GetPriority(elem, out _);

    private int GetPriority(FieldElement elem, out int distances)
    {
        var close = (elem.GetNearestMapPositionFixed(unit.MapPosition) - unit.Position).SqrMagnitude;
        var far = (elem.GetFurthestMapPositionFixed(unit.MapPosition) - unit.Position).SqrMagnitude;
        distances = (close + far).GetRaw();
        var priority = Priorities.TOO_CLOSE;
        if (close > maxSqrDist)
            priority = Priorities.TOO_FAR;
        else if (far >= minSqrDist)
            priority = Priorities.IN_RANGE;
        return (int)priority + (elem.IsFavorite(favorite) ? (int)Priorities.COUNT : 0);
    }

    private static Priorities GetBasePriority(int priority) => (Priorities)(priority % (int)Priorities.COUNT);

    private static bool IsDistancePreferable(int distancesNew, int distancesPrev, Priorities priority) =>
        priority == Priorities.TOO_FAR ? distancesNew < distancesPrev : distancesNew > distancesPrev;

    private bool IsValidTarget(FieldElement elem) =>
        elem is Unit ? elem.BattleSide != unit.BattleSide : elem is HQ == (unit.BattleSide == BattleSide.Defence);
}
