namespace Tovari;

/// <summary>
/// Runs in one direction and engages the first enemy on the way. Once the run is over it hands the unit on to another
/// behaviour.
/// </summary>
public abstract class BaseStraightMoveAlgorithm : AStarOrDirectMoveAlgorithm, IOnEndOverrideHandler
{
    private const int LONGEST_LOOK_AHEAD = 4;

    protected FieldElement? detectedElement;
    protected VectorFixedPoint2 moveDirection;

    private bool initialized;
    private int forceMoveTime;
    private FixedPoint toGoalSqrMagnitude = FixedPoint.MAX_VALUE;
    private VectorFixedPoint2 startPos;

    protected BaseStraightMoveAlgorithm(Unit unit) : base(unit) => startPos = unit.Position;

    public event Action? OnDestroyObservers;

    public override bool IsOverridable => true;

    protected override Units TargetUnits => Enemies;

    /// <summary>Hands the unit on.</summary>
    protected abstract void SwapAlgorithm();

    /// <summary>The destination in the frame in which the run ends.</summary>
    protected abstract VectorFixedPoint2 GetSwapedDestinationInternal();

    protected abstract void SetBaseMoveDirectionInternal();

    /// <summary>The wall that the unit has met isn't worth the blows.</summary>
    protected abstract bool ShouldStopHittingWall(Wall wall);

    protected abstract bool IsWalkable(int pos);

    /// <summary>The engaged element is out of range. True ends the run.</summary>
    /// <param name="moveTarget">Where to go when the run has no direction.</param>
    protected abstract bool DetectedOutRangeProcess(Field field, int mapPos, out FieldElement? moveTarget);

    protected abstract FieldElement? FindNearestInRangeTarget();

    /// <summary>Starts a run that is as long as the way to the target along the direction.</summary>
    /// <param name="forceMoveFrame">Frames in which the unit looks for nobody.</param>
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

    /// <summary>An interrupted run isn't taken up again.</summary>
    public void OnEndOverride() => SwapAlgorithm();

    public override void DoAbility(FieldElement elem) => unit.Attack(elem);

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        LogService.LogError("StraightMoveAlgorithm :: SearchTarget !?");
        goalPos = -1;
        return null;
    }

    protected override void OnNeedRecalculation() => SwapAlgorithm();

    /// <summary>After a blow the unit keeps its target.</summary>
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
            if (IsGivenUp(detectedElement))
                return GetSwapedDestination();
            if (IsTargetInRange(detectedElement))
                return Engage(detectedElement);
            if (DetectedOutRangeProcess(unit.Field, unit.MapPosition, out moveTarget))
                return GetSwapedDestination();
        }
        else if (unit.Field.Scheduler!.GameTime >= forceMoveTime && FindNearestInRangeTarget() is { } found)
            return Engage(detectedElement = found);
        return Walk(moveTarget);
    }

    private bool IsGivenUp(FieldElement element) =>
        !element.IsAlive || element.BattleSide == unit.BattleSide || (element is Wall barrier && ShouldStopHittingWall(barrier));

    private VectorFixedPoint2 Engage(FieldElement element)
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

    /// <summary>As many frames ahead as lead no farther than to the next cell.</summary>
    internal static VectorFixedPoint2 LookAhead(Unit unit, VectorFixedPoint2 direction)
    {
        var map = unit.Field.Map;
        var velocity = direction * unit.Velocity;
        for (var bits = LONGEST_LOOK_AHEAD; bits > 1; bits--)
        {
            var point = unit.Position + (velocity << bits);
            var way = Math.Abs(map.GetPosFromFixedPointPosition(point) - unit.MapPosition);
            if (way <= 1 || way == map.Width)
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
