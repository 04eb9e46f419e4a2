namespace Tovari;

/// <summary>Runs in one direction and attacks targets on the way. After the run, derived classes decide what the unit does next.</summary>
public abstract class BaseStraightMoveAlgorithm : AStarOrDirectMoveAlgorithm, IOnEndOverrideHandler
{
    private const int MAX_LOOK_AHEAD_SHIFT = 4;

    protected FieldElement? detectedElement;
    protected VectorFixedPoint2 moveDirection;

    private bool initialized;

    // Game time from which the unit looks for targets.
    private int forceMoveTime;

    private FixedPoint toGoalSqrMagnitude = FixedPoint.MAX_VALUE;
    private VectorFixedPoint2 startPos;

    protected BaseStraightMoveAlgorithm(Unit unit) : base(unit) => startPos = unit.Position;

    public event Action? OnDestroyObservers;

    public override bool IsOverridable => true;

    protected override Units TargetUnits => Enemies;

    /// <summary>Called when the run is over. Gives the unit another behaviour or a new direction.</summary>
    protected abstract void SwapAlgorithm();

    /// <summary>Returns the destination for the frame in which the run ends.</summary>
    protected abstract VectorFixedPoint2 GetSwapedDestinationInternal();

    protected abstract void SetBaseMoveDirectionInternal();

    protected abstract bool ShouldStopHittingWall(Wall wall);

    protected abstract bool IsWalkable(int pos);

    /// <summary>Called when the detected element is out of range. Returns whether the run is over.</summary>
    /// <param name="moveTarget">The element to run to if the run has no direction.</param>
    protected abstract bool DetectedOutRangeProcess(Field field, int mapPos, out FieldElement? moveTarget);

    protected abstract FieldElement? FindNearestInRangeTarget();

    /// <summary>Starts a run in a direction. Its length is the distance to <paramref name="targetPos"/>, measured in that direction.</summary>
    /// <param name="forceMoveFrame">Number of frames before the unit looks for targets.</param>
    public void SetBaseMoveDirection(VectorFixedPoint2 moveDirection, VectorFixedPoint2 targetPos, int forceMoveFrame)
    {
        detectedElement = null;
        this.moveDirection = moveDirection;
        startPos = unit.Position;
        var length = moveDirection.Dot(targetPos - startPos);
        toGoalSqrMagnitude = length * length;
        initialized = true;
        forceMoveTime = forceMoveFrame + unit.Field.Scheduler!.GameTime;
        unit.SetDirection(moveDirection.x, moveDirection.y, true);
        SetBaseMoveDirectionInternal();
    }

    public override void Destroy()
    {
        base.Destroy();
        detectedElement = null;
        OnDestroyObservers?.Invoke();
        OnDestroyObservers = null;
    }

    /// <summary>Doesn't continue the run after another behaviour has interrupted it.</summary>
    public void OnEndOverride() => SwapAlgorithm();

    public override void DoAbility(FieldElement elem) => unit.Attack(elem);

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        LogService.LogError("StraightMoveAlgorithm :: SearchTarget !?");
        goalPos = -1;
        return null;
    }

    protected override void OnNeedRecalculation() => SwapAlgorithm();

    /// <summary>Does nothing, because the unit keeps its target after an attack.</summary>
    protected override void ForceRecalculate()
    {
    }

    protected override Wall? IsAttackWall(bool isMoveMapPosition) => null;

    public override VectorFixedPoint2 GetDestination()
    {
        if (!initialized)
            return unit.Position;
        FieldElement? moveTarget = null;
        if (detectedElement != null)
        {
            if (ShouldGiveUp(detectedElement))
                return GetSwapedDestination();
            if (IsTargetInRange(detectedElement))
                return StartAttack(detectedElement);
            if (DetectedOutRangeProcess(unit.Field, unit.MapPosition, out moveTarget))
                return GetSwapedDestination();
        }
        else if (unit.Field.Scheduler!.GameTime >= forceMoveTime && FindNearestInRangeTarget() is { } found)
            return StartAttack(detectedElement = found);
        return Walk(moveTarget);
    }

    private bool ShouldGiveUp(FieldElement element) =>
        !element.IsAlive || element.BattleSide == unit.BattleSide || (element is Wall barrier && ShouldStopHittingWall(barrier));

    /// <summary>Returns the unit's own position as its destination, because it stands still while it attacks.</summary>
    private VectorFixedPoint2 StartAttack(FieldElement element)
    {
        target = element;
        return unit.Position;
    }

    private VectorFixedPoint2 Walk(FieldElement? moveTarget)
    {
        if (moveDirection.IsZero)
        {
            if (moveTarget == null)
                return GetSwapedDestination();
            moveDirection = (moveTarget.Position - unit.Position).Normalized;
        }

        var map = unit.Field.Map;
        var next = LookAhead(unit, moveDirection);
        if (!map.IsFixedPointOnMap(next) || !IsWalkable(map.GetPosFromFixedPointPosition(next)))
            return GetSwapedDestination();
        return detectedElement == null && toGoalSqrMagnitude <= (startPos - unit.Position).SqrMagnitude ? GetSwapedDestination() : next;
    }

    /// <summary>Returns the unit's position in 16 frames, or in 8, 4 or 2 if the unit would otherwise cross more than one cell border.</summary>
    internal static VectorFixedPoint2 LookAhead(Unit unit, VectorFixedPoint2 direction)
    {
        var map = unit.Field.Map;
        var velocity = direction * unit.Velocity;
        for (var shift = MAX_LOOK_AHEAD_SHIFT; shift > 1; shift--)
        {
            var point = unit.Position + (velocity << shift);
            var cellDifference = Math.Abs(map.GetPosFromFixedPointPosition(point) - unit.MapPosition);
            if (cellDifference <= 1 || cellDifference == map.Width)
                return point;
        }
        return unit.Position + (velocity << 1);
    }

    private VectorFixedPoint2 GetSwapedDestination()
    {
        SwapAlgorithm();
        return GetSwapedDestinationInternal();
    }
}
