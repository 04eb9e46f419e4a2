namespace Tovari;

/// <summary>Updates the unit in each frame and moves it in a straight line to its next destination.</summary>
public partial class Unit
{
    private const int GRACE_DURATION = 9999;

    /// <summary>Frames after which a unit that has nowhere to go queries its destination again.</summary>
    private const int IDLE_FRAMES = 25;

    /// <summary>Duration of <see cref="EnqueuedSideChangeBuff"/>, in frames: the whole battle.</summary>
    private const int SIDE_CHANGE_BUFF_DURATION = BattleStatus.MATCH_DURATION;

    /// <summary>Minimum length of a jump along x or y, in cells. Shorter distances are walked.</summary>
    private readonly int minJumpDistance = 2;

    private VectorFixedPoint2 velocityVector;

    /// <summary>Added to the next step only.</summary>
    private VectorFixedPoint2 revisedVelocityVector;

    private bool needDirectionUpdate;
    private int graceDuration;
    private FieldElement? graceTarget;

    /// <summary>Position at which the current run of an assault attacker began.</summary>
    private VectorFixedPoint2? assaultAttackerStartPos;

    private bool isAssaultAttackerBuffAttacked;

    /// <summary>Frames since the unit's creation, without those in which it was stopped.</summary>
    public int Time { get; private set; }

    public VectorFixedPoint2 Destination { get; private set; }

    /// <summary>Value of <see cref="Time"/> at which the unit queries its next destination. Postponed while the unit attacks.</summary>
    public int GoalTime { get; private set; }

    /// <summary>−1 while the unit doesn't jump.</summary>
    public int JumpStartTime { get; private set; } = -1;

    /// <summary>Number of hops in the jump. Values up to 2 stand for a single hop.</summary>
    public int JumpDistance { get; private set; }

    /// <summary>Distance that the unit has walked, in cells. Shorter steps count as full ones.</summary>
    public FixedPoint MovedDistance { get; private set; }

    /// <summary>
    /// Whether the unit walked or waited at its destination in the current frame. Doesn't change while <see cref="FieldElement.IsStopped"/> is true.
    /// </summary>
    public bool IsStep { get; private set; }

    public bool IsStop => !IsStep;

    /// <summary>The value of <see cref="IsStep"/> in the unit's last complete frame.</summary>
    public bool IsMove { get; private set; } = true;

    public VectorFixedPoint2 VelocityVector => IsStep ? velocityVector : VectorFixedPoint2.ZERO;

    private bool IsJumping => JumpStartTime != -1;

    public void LogicUpdate()
    {
        if (graceDuration > 0)
            graceDuration--;
        if (!IsAlive || IsStopped)
        {
            if (isMoveStun)
                ContinueSweep();
            return;
        }

        ApplySideChange();
        if (isNeedInvalidBuffEffect)
        {
            isNeedInvalidBuffEffect = false;
            InvalidBuffEffectObservers.Execute();
        }

        Time++;
        if (TryRest())
        {
            GoalTime++;
            return;
        }
        (restEndFrame, mustStopResting) = (0, false);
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
        // Some units die in their own attack.
        if (IsDead)
            return;
        if (state == AlgorithmState.Move)
            FaceWalkingDirection(step);
        algorithm.State = state;

        if (algorithm.IsAttacking)
        {
            PrepareAttack(startup);
            UpdateRestEndFrame(startup);
        }
        else if (algorithm.State == AlgorithmState.Move)
            Walk(next, isCellChanged, startup);

        // A unit that stood still in this frame reaches its destination one frame later.
        if (!IsStep)
            GoalTime++;
        if (wasAttacking && (!algorithm.IsAttacking || CurrentTarget != attackedBefore))
            CancelSE();
        IsMove = IsStep;
    }

    /// <summary>Queries the next destination from the unit's behaviour, unless the unit is in the middle of a jump.</summary>
    public void CalculateDestination()
    {
        mustStopResting = true;
        if (IsJumping)
        {
            if (Time < GoalTime)
                return;
            JumpStartTime = -1;
        }

        Destination = algorithm.GetDestination();
        var offset = Destination - position;
        var sqrDistance = offset.SqrMagnitude;
        var velocity = Velocity;
        if (offset.IsZero)
        {
            GoalTime = Time + IDLE_FRAMES;
            velocityVector = VectorFixedPoint2.ZERO;
        }
        else if (sqrDistance <= velocity * velocity)
        {
            GoalTime = Time + 1;
            revisedVelocityVector = offset;
            velocityVector = VectorFixedPoint2.ZERO;
        }
        else
        {
            var distance = sqrDistance.Sqrt();
            velocityVector = offset * velocity.GetRaw() / distance.GetRaw();
            GoalTime = Time + ((distance + velocity - FixedPoint.SMALLEST_FRACTION) / velocity).ToInt();
            needDirectionUpdate = true;
            if (!IsFlying)
                TryJump();
        }
    }

    public void ForceCalculateDestinationNextFrame() => (GoalTime, mustStopResting) = (Time + 1, true);

    /// <summary>Lets the unit hop for the given number of frames, without changing its destination.</summary>
    public void ForceJumpAnimation(int hops, int duration) =>
        (GoalTime, JumpStartTime, JumpDistance, mustStopResting) = (Time + duration, Time, hops, true);

    /// <summary>Sets the position without raising <see cref="MoveObservers"/>.</summary>
    public void ForceMove(VectorFixedPoint2 pos) => (position, mustStopResting) = (pos, true);

    /// <summary>Lets the unit keep the element as its target even if the element moves out of range.</summary>
    public void SetGracePeriod(FieldElement elem) => (graceDuration, graceTarget) = (GRACE_DURATION, elem);

    public void ResetGracePeriod() => graceDuration = 0;

    public bool IsInGracePeriod(FieldElement elem) => graceDuration >= 1 && graceTarget == elem;

    /// <summary>Makes an assault attacker stronger and faster after a long run, until it walks on after its next attack.</summary>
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

    /// <summary>Carries out a requested change of sides. A jumping unit changes sides after landing.</summary>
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

    private void FaceWalkingDirection(VectorFixedPoint2 step)
    {
        needDirectionUpdate |= algorithm.State != AlgorithmState.Move;
        if (!needDirectionUpdate || step.IsZero)
            return;
        SetDirection(step.x, step.y, true);
        // A step that includes revisedVelocityVector can differ from velocityVector, so the next step sets the facing again.
        needDirectionUpdate = velocityVector != step;
    }

    /// <summary>
    /// Called while the unit attacks. Plays the sound and prepares the projectile about <paramref name="startup"/> frames before the unit uses its
    /// ability.
    /// </summary>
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
            var offset = CurrentTarget.GetNearestMapPositionFixed(MapPosition) - position;
            SetDirectionSlowly(offset.x, offset.y);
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

    /// <summary>
    /// Returns the next position. If it lies in a blocked cell, it is first moved out of that cell along one axis, so that the unit slides along the
    /// edge. Has no effect for a unit that already stands in a blocked cell.
    /// </summary>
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
            if (dx == 0 || dy != 0 && GetDepthInCell(next.x, dx) >= GetDepthInCell(next.y, dy))
                next.y = MoveOutOfCell(next.y, dy);
            else
                next.x = MoveOutOfCell(next.x, dx);
        }
        return next;

        // Returns how deep the coordinate lies in the entered cell.
        static int GetDepthInCell(FixedPoint value, int change)
        {
            var depth = value.GetFractionalPart().GetRaw();
            return change < 0 ? FixedPoint.CEIL_FACTOR - depth : depth;
        }

        static FixedPoint MoveOutOfCell(FixedPoint value, int change) =>
            change < 1 ? value.Floor() + 1 : value.Floor() - FixedPoint.SMALLEST_FRACTION;
    }

    /// <summary>Starts a jump if the destination is at least <see cref="minJumpDistance"/> away, for example behind a wall.</summary>
    private void TryJump()
    {
        var from = Field.Map.GetXY(position);
        var to = Field.Map.GetXY(Destination);
        var (dx, dy) = (to.t1 - from.t1, to.t2 - from.t2);
        if (Math.Abs(dx) < minJumpDistance && Math.Abs(dy) < minJumpDistance)
            return;
        JumpStartTime = Time;
        // Determines the number of hops: about one for every two cells.
        JumpDistance = MathUtils.Sqrt(dx * dx + dy * dy) >> 1;
    }
}
