namespace Tovari;

/// <summary>One frame of a unit, and its way from leg to leg. A leg is the straight walk to the next destination.</summary>
public partial class Unit
{
    private const int GRACE_DURATION = 9999;

    /// <summary>Frames after which a unit that has nowhere to go asks again.</summary>
    private const int IDLE_FRAMES = 25;

    /// <summary>Frames that a conversion's bonus lasts: the whole battle.</summary>
    private const int SIDE_CHANGE_BUFF_DURATION = BattleStatus.MATCH_DURATION;

    /// <summary>The cells in x or y from which on a leg is a jump.</summary>
    private readonly int minJumpDistance = 2;

    private VectorFixedPoint2 velocityVector;

    /// <summary>Added in the next frame only.</summary>
    private VectorFixedPoint2 revisedVelocityVector;

    private bool needDirectionUpdate;
    private int graceDuration;
    private FieldElement? graceTarget;

    /// <summary>Where the present run of an assault attacker began.</summary>
    private VectorFixedPoint2? assaultAttackerStartPos;

    private bool isAssaultAttackerBuffAttacked;

    /// <summary>The unit's own clock. It stands still while the unit is stopped.</summary>
    public int Time { get; private set; }

    public VectorFixedPoint2 Destination { get; private set; }

    /// <summary>When the unit asks for its next destination.</summary>
    public int GoalTime { get; private set; }

    /// <summary>−1 while the unit doesn't jump.</summary>
    public int JumpStartTime { get; private set; } = -1;

    public int JumpDistance { get; private set; }

    /// <summary>The way that the unit has walked.</summary>
    public FixedPoint MovedDistance { get; private set; }

    /// <summary>The unit walks in this frame.</summary>
    public bool IsStep { get; private set; }

    public bool IsStop => !IsStep;

    /// <summary>The unit walked in its last complete frame.</summary>
    public bool IsMove { get; private set; } = true;

    /// <summary>Zero while the unit stands.</summary>
    public VectorFixedPoint2 VelocityVector => IsStep ? velocityVector : VectorFixedPoint2.ZERO;

    private bool IsJumping => JumpStartTime != -1;

    public void LogicUpdate()
    {
        if (graceDuration > 0)
            graceDuration--;
        if (!IsAlive || IsStopped)
        {
            if (isMoveStun)
                SweepOn();
            return;
        }

        ApplySideChange();
        if (isNeedInvalidBuffEffect)
        {
            isNeedInvalidBuffEffect = false;
            InvalidBuffEffectObservers.Execute();
        }

        Time++;
        if (IsResting())
        {
            GoalTime++;
            return;
        }
        (restEnd, mustDecide) = (0, false);
        IsStep = false;
        if (Time >= GoalTime)
            CalculateDestination();
        var step = velocityVector + revisedVelocityVector;
        revisedVelocityVector = VectorFixedPoint2.ZERO;
        var next = position + step;
        next = new(next.x.Clamp(FixedPoint.ZERO, Field.MAX_X), next.y.Clamp(FixedPoint.ZERO, Field.MAX_Y));

        var (wasAttacking, attackedBefore) = (algorithm.IsAttacking, CurrentTarget);
        var isCellChanged = FixedPoint.AreIntegerPartsDifferent(position.x, next.x)
            || FixedPoint.AreIntegerPartsDifferent(position.y, next.y);
        var startup = AbilityStartup;
        var state = algorithm.Step(next, isCellChanged);
        // Some attacks cost the unit its life.
        if (IsDead)
            return;
        if (state == AlgorithmState.Move)
            FaceStep(step);
        algorithm.State = state;

        if (algorithm.IsAttacking)
        {
            PrepareAttack(startup);
            Rest(startup);
        }
        else if (algorithm.State == AlgorithmState.Move)
            Walk(next, isCellChanged, startup);

        // The frames of the leg wait for a unit that stands.
        if (!IsStep)
            GoalTime++;
        if (wasAttacking && (!algorithm.IsAttacking || CurrentTarget != attackedBefore))
            CancelSE();
        IsMove = IsStep;
    }

    /// <summary>Starts a new leg toward what the behaviour wants now. A jump is finished first.</summary>
    public void CalculateDestination()
    {
        mustDecide = true;
        if (IsJumping)
        {
            if (Time < GoalTime)
                return;
            JumpStartTime = -1;
        }

        Destination = algorithm.GetDestination();
        var way = Destination - position;
        var sqrDistance = way.SqrMagnitude;
        var velocity = Velocity;
        if (way.IsZero)
        {
            GoalTime = Time + IDLE_FRAMES;
            velocityVector = VectorFixedPoint2.ZERO;
        }
        else if (sqrDistance <= velocity * velocity)
        {
            GoalTime = Time + 1;
            revisedVelocityVector = way;
            velocityVector = VectorFixedPoint2.ZERO;
        }
        else
        {
            var distance = sqrDistance.Sqrt();
            velocityVector = way * velocity.GetRaw() / distance.GetRaw();
            GoalTime = Time + ((distance + velocity - FixedPoint.SMALLEST_FRACTION) / velocity).ToInt();
            needDirectionUpdate = true;
            if (!IsFlying)
                TryJump();
        }
    }

    public void ForceCalculateDestinationNextFrame() => (GoalTime, mustDecide) = (Time + 1, true);

    /// <summary>Lets the unit hop for a while, on its present leg.</summary>
    public void ForceJumpAnimation(int hops, int duration) =>
        (GoalTime, JumpStartTime, JumpDistance, mustDecide) = (Time + duration, Time, hops, true);

    /// <summary>Just sets the position: nobody is told.</summary>
    public void ForceMove(VectorFixedPoint2 pos) => (position, mustDecide) = (pos, true);

    /// <summary>Lets the unit's behaviour keep the element while it is out of range.</summary>
    public void SetGracePeriod(FieldElement elem) => (graceDuration, graceTarget) = (GRACE_DURATION, elem);

    public void ResetGracePeriod() => graceDuration = 0;

    public bool IsInGracePeriod(FieldElement elem) => graceDuration >= 1 && graceTarget == elem;

    /// <summary>An assault attacker grows stronger by a long run, until it walks on after its next attack.</summary>
    public void StepAssaultAttacker(AlgorithmState newState)
    {
        if (assaultAttackerStartPos is not { } start)
        {
            assaultAttackerStartPos = start = position;
            isAssaultAttackerBuffAttacked = false;
        }
        if (newState == AlgorithmState.Attack)
            assaultAttackerStartPos = position;
        if (newState != AlgorithmState.Move)
            return;

        if (isAssaultAttackerBuffAttacked)
        {
            AbilityValue.UnsetAssaultAttackerBuff(false);
            VelocityValue.UnsetAssaultAttackerBuff(false);
            isAssaultAttackerBuffAttacked = false;
        }
        if (AbilityValue.IsAssaultAttackerBuff || (position - start).SqrMagnitude < AssaultAttackerAlgorithm.BUFF_DISTANCE_SQR)
            return;
        AbilityValue.SetAssaultAttackerBuff(SubAbilityValue);
        VelocityValue.SetAssaultAttackerBuff(SubAbilityValue);
        StartAssaultAttackerBuffObservers.Execute();
    }

    /// <summary>A unit in the air changes sides when it lands.</summary>
    private void ApplySideChange()
    {
        if (!EnqueuedSideChange || IsJumping)
            return;
        ChangeBattleSide(EnqueuedBattleSide);
        EnqueuedSideChange = false;
        if (EnqueuedSideChangeBuff != 0)
        {
            AbilityValue.Raise(EnqueuedSideChangeBuff > 0 ? RaisableValue.RaiseType.Mul : RaisableValue.RaiseType.Div,
                Math.Abs(EnqueuedSideChangeBuff), SIDE_CHANGE_BUFF_DURATION, Raiser.Type.Skill, canInvalidSideChange, null);
        }
        EnqueuedSideChangeBuff = 0;
    }

    private void FaceStep(VectorFixedPoint2 step)
    {
        needDirectionUpdate |= algorithm.State != AlgorithmState.Move;
        if (!needDirectionUpdate || step.IsZero)
            return;
        SetDirection(step.x, step.y, true);
        // A step with a correction in it doesn't show where the leg leads.
        needDirectionUpdate = velocityVector != step;
    }

    private void PrepareAttack(int startup)
    {
        if (TimeToAbility == startup && CurrentTarget != null)
        {
            PlayAttackSEObservers?.Invoke();
            if (GetNewShell(CurrentTarget, false) is { } shell)
                PrepareAttackObservers.Execute(shell);
        }
        remainingAbilityStartup = Math.Max(0, remainingAbilityStartup - 1);
        if (needSlowTurn && CurrentTarget != null)
        {
            var way = CurrentTarget.GetNearestMapPositionFixed(MapPosition) - position;
            SetDirectionSlowly(way.x, way.y);
        }
    }

    private void Walk(VectorFixedPoint2 next, bool isCellChanged, int startup)
    {
        IsStep = true;
        shellToFire?.Cancel();
        shellToFire = null;
        remainingAbilityStartup = startup;
        lastAbilityTime = -1;
        if (isCellChanged)
        {
            var cell = MapPosition;
            next = SlideAlongWalls(next, cell);
            var nextCell = Field.Map.GetPosFromFixedPointPosition(next);
            if (nextCell != cell)
            {
                Field.OnUnitMove(this, cell, nextCell);
                MoveObservers.Execute(cell, nextCell);
            }
        }
        if (next != position)
        {
            MovedDistance += Velocity;
            position = next;
        }
    }

    /// <summary>Keeps a walker that stands on free ground out of blocked cells: it is pulled back on the axis that led it in.</summary>
    private VectorFixedPoint2 SlideAlongWalls(VectorFixedPoint2 next, int cell)
    {
        if (IsJumping || IsFlying || !Field.IsRoom(cell) || algorithm.IsThroughWall)
            return next;

        var map = Field.Map;
        var from = map.GetXY(position);
        while (!Field.IsRoom(map.GetPosFromFixedPointPosition(next)))
        {
            var to = map.GetXY(next);
            var (dx, dy) = (to.t1 - from.t1, to.t2 - from.t2);
            if (dx == 0 || dy != 0 && GetDepth(next.x, dx) >= GetDepth(next.y, dy))
                next.y = PullBack(next.y, dy);
            else
                next.x = PullBack(next.x, dx);
        }
        return next;

        // How far a coordinate reaches into the cell that was entered.
        static int GetDepth(FixedPoint value, int change)
        {
            var depth = value.GetFractionalPart().GetRaw();
            return change < 0 ? FixedPoint.CEIL_FACTOR - depth : depth;
        }

        static FixedPoint PullBack(FixedPoint value, int change) =>
            change < 1 ? value.Floor() + 1 : value.Floor() - FixedPoint.SMALLEST_FRACTION;
    }

    private void TryJump()
    {
        var from = Field.Map.GetXY(position);
        var to = Field.Map.GetXY(Destination);
        var (dx, dy) = (to.t1 - from.t1, to.t2 - from.t2);
        if (Math.Abs(dx) < minJumpDistance && Math.Abs(dy) < minJumpDistance)
            return;
        JumpStartTime = Time;
        JumpDistance = MathUtils.Sqrt(dx * dx + dy * dy) >> 1;
    }
}
