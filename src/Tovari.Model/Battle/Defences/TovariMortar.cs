/*
 * Runs a heavy mortar as a cycle of reload, aiming, firing motion and shot. LogicUpdate drives it
 * once a frame: Aim turns the barrel step by step and, once it points at the target, stores the
 * target's position and altitude. From then on isTarget is true and only the motion is counted,
 * until Fire passes the stored values to Mortar.FireShell.
 */
namespace Tovari;

/// <summary>A large mortar that turns before it shoots. The shell lands where the target was, even if the target has moved away.</summary>
public class TovariMortar : RotatingDefenceBuilding, FireObservable
{
    public const int MOTION_TIME = 4;

    /// <summary>Radius of the damage around the point of impact, in cells.</summary>
    public const int SHELL_MAX_RANGE = 6;

    public static readonly FixedPoint ROTATION_SPEED_QUICKLY = FixedPoint.PI / 50;
    /// <summary>
    /// Radians a frame, which is 1.8 degrees. A target 90 degrees away is within the tolerance of
    /// IsAttackableAngle after 47 frames, with 5.4 degrees left.
    /// </summary>
    public static readonly FixedPoint ROTATION_SPEED = FixedPoint.PI / 100;
    public static readonly FixedPoint SHELL_START_POS_X = FixedPoint.TWO;
    public static readonly FixedPoint SHELL_START_POS_Y = FixedPoint.THREE;
    public static readonly FixedPoint SHELL_MAX_HEIGHT = FixedPoint.Create(150);

    /// <summary>Frame counter. From <see cref="DefenceBuilding.FireSpanFrame"/> on, the mortar looks for a target.</summary>
    private int fireCount;

    private int motionCount;
    private VectorFixedPoint2 targetPosition;
    private FixedPoint targetAltitude;
    private bool isTarget;

    public virtual ActionWrapper<IShell> FireObservers { get; set; } = new();

    public ActionWrapper SearchTargetObservers { get; set; } = new();

    public ActionWrapper StartMotionObservers { get; set; } = new();

    public override MapType MapType => MapType.TovariMortar;

    protected override DamageType DamageType => DamageType.Multi;

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        (FireObservers, SearchTargetObservers, StartMotionObservers) = (new(), new(), new());
    }

    public override void InitializeMinimalBattleContext()
    {
        base.InitializeMinimalBattleContext();
        angle = GetAngleToCastle();
    }

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        RunUntilDestroyed(LogicUpdate);
        // Starts with a full counter, so the mortar looks for a target in its first update.
        fireCount = FireSpanFrame;
    }

    private void LogicUpdate()
    {
        if (!IsAlive || IsStopped)
            return;
        if (!isTarget)
        {
            if (++fireCount >= FireSpanFrame)
                Aim();
            // If Aim has just succeeded, the same frame counts as the first of the motion, so the
            // shell leaves three frames later.
            if (!isTarget)
                return;
        }
        if (++motionCount < MOTION_TIME)
            return;
        Fire();
        (fireCount, motionCount, isTarget) = (0, 0, false);
    }

    private void Aim()
    {
        SearchTargetObservers.Execute();
        // Without a target the barrel keeps its angle. The counter stays above the limit, so the
        // search is repeated in the next frame.
        if (UpdateLockTarget() is not { } target)
            return;
        angle = Rotate(target.Position, angle, ROTATION_SPEED);
        if (!IsAttackableAngle(target.Position))
            return;
        (isTarget, targetPosition, targetAltitude) = (true, target.Position, target.FixedAltitude);
        StartMotionObservers.Execute();
    }

    private void Fire()
    {
        // The shell starts at the barrel's end, two cells from the centre and three cells up, so
        // its start point depends on the angle.
        var barrel = new VectorFixedPoint2(SHELL_START_POS_X, FixedPoint.ZERO).Rotate(-angle - FixedPoint.HALF_PI);
        var from = (GetCenterPosition() + barrel).ToVector3dAppendY(SHELL_START_POS_Y);
        Mortar.FireShell(this, from, targetPosition, targetAltitude, SHELL_MAX_HEIGHT, SHELL_MAX_RANGE, FireObservers);
    }
}
