namespace Tovari;

/// <summary>Turns towards its target and damages only this unit. Each shot follows some frames after the decision to fire.</summary>
public class Cannon : RotatingDefenceBuilding, FireObservable
{
    public static readonly FixedPoint ROTATION_SPEED = FixedPoint.PI / 75;

    private static readonly FixedPoint LAUNCH_HEIGHT = FixedPoint.Create(8);

    /// <summary>The values of <see cref="motionCount"/> at which the pending shots are fired.</summary>
    private readonly Queue<int> fireCountQueue = new();

    /// <summary>Frames since the last decision to fire.</summary>
    private int count;

    /// <summary>Frame counter that only runs while shots are pending.</summary>
    private int motionCount;

    private Unit? fireTarget;
    private bool isAttacking;
    private BattleStatus? battleStatus;

    public ActionWrapper StartMotionObservers { get; set; } = new();

    /// <summary>Raised for each shot, before it is launched.</summary>
    public virtual ActionWrapper<IShell> FireObservers { get; set; } = new();

    /// <summary>Raised with true when the building starts to attack, and with false when it stops.</summary>
    public ActionWrapper<bool> StartAttackObservers { get; set; } = new();

    public override MapType MapType => MapType.Cannon;

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        (StartMotionObservers, FireObservers, StartAttackObservers) = (new(), new(), new());
    }

    public override void InitializeMinimalBattleContext()
    {
        base.InitializeMinimalBattleContext();
        angle = GetAngleToCastle();
    }

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        DestroyObservers += OnDestroy;
        RunUntilDestroyed(LogicUpdate);
        // Allows the building to aim in the first frame.
        count = FireSpanFrame;
        battleStatus = Field.BattlePlayer!.BattleStatus;
        battleStatus.BattleEndObservers += OnBattleEnd;
    }

    public virtual IShell CreateShell(Unit target) => new Arrow(
        Field, GetCenterPosition().ToVector3dAppendY(LAUNCH_HEIGHT), target.Position, target.FixedAltitude, FixedPoint.HALF,
        FixedPoint.Create(GetFireDistance()), FixedPoint.ZERO, this, target);

    /// <summary>Returns the distance from the building's centre to the point where the projectile appears, in cells.</summary>
    protected virtual int GetFireDistance() => 0;

    protected virtual void OnHit(IShell shell)
    {
        if (shell.TargetElement is { IsAlive: true } target)
            Strike(target, AttackDamage);
    }

    private void LogicUpdate()
    {
        if (!IsAlive || IsStopped)
        {
            (motionCount, fireTarget) = (0, null);
            StopAttacking();
            return;
        }
        if (++count >= FireSpanFrame)
            AimAndScheduleShot();
        if (fireCountQueue.Count > 0)
        {
            if (++motionCount < fireCountQueue.Peek())
                return;
            if (fireTarget is { IsAlive: true })
            {
                Fire(fireTarget);
                fireCountQueue.Dequeue();
                return;
            }
            fireTarget = null;
            fireCountQueue.Clear();
        }
        motionCount = 0;
    }

    private void AimAndScheduleShot()
    {
        var target = UpdateLockTarget();
        if (target == null)
        {
            StopAttacking();
            return;
        }
        if (target != fireTarget)
        {
            fireCountQueue.Clear();
            motionCount = 0;
            StopAttacking();
        }
        angle = Rotate(target.Position, angle, ROTATION_SPEED);
        if (!IsAttackableAngle(target.Position))
            return;
        (fireTarget, count) = (target, 0);
        fireCountQueue.Enqueue(motionCount + FireWaitFrame);
        if (FireWaitFrame <= FireSpanFrame)
            StartMotionObservers.Execute();
    }

    private void Fire(Unit target)
    {
        // If a shot takes longer to prepare than the time between two shots, the animation starts with the shot.
        if (FireWaitFrame > FireSpanFrame)
            StartMotionObservers.Execute();
        var shell = CreateShell(target);
        shell.HitObservers += OnHit;
        FireObservers.Execute(shell);
        shell.Launch();
        if (isAttacking)
            return;
        isAttacking = true;
        StartAttackObservers.Execute(true);
    }

    private void StopAttacking()
    {
        if (!isAttacking)
            return;
        isAttacking = false;
        StartAttackObservers.Execute(false);
    }

    private void OnBattleEnd(BattleResult.BattleEndCauseType cause)
    {
        battleStatus!.BattleEndObservers -= OnBattleEnd;
        StopAttacking();
    }

    private void OnDestroy()
    {
        DestroyObservers -= OnDestroy;
        StopAttacking();
    }
}
