namespace Tovari;

/// <summary>
/// A missile that flies to the point where it will meet its moving target. It starts slowly, climbs, and comes down on the target. It
/// disappears if the target dies or the point is more than twice the missile's range away.
/// </summary>
public class Missile : IShell, IDestroyable
{
    public static readonly FixedPoint Gravity = FixedPoint.Create(98) / 10;

    /// <summary>The speed up to which the missile accelerates, in 1/30 cell per frame.</summary>
    private static readonly FixedPoint TOP_SPEED = FixedPoint.Create(30);

    private readonly Unit target;
    private readonly FixedPoint maxRange;
    private readonly Field field;

    /// <summary>Distance to the meeting point when the missile was created, as a number from 0 (up to 5 cells) to 1 (20 cells or more).</summary>
    private readonly FixedPoint requiredInitialDistance;

    private VectorFixedPoint3 position;
    private VectorFixedPoint2 velocityXY;
    private FixedPoint vy;
    private bool launched;

    public Missile(Field field, VectorFixedPoint3 sourcePosition, Unit target, int maxRange, FieldElement owner)
    {
        (this.field, position, this.target, OwnerElement) = (field, sourcePosition, target, owner);
        this.maxRange = FixedPoint.Create(maxRange * 2);
        FacingPosition = target.Position3d;
        var direction = EstimateCollisionPosition(GetDistanceToTarget()) - GroundPosition;
        var distance = direction.Magnitude;
        if (distance == FixedPoint.ZERO)
            (distance, direction) = (FixedPoint.SMALLEST_FRACTION, new VectorFixedPoint2(FixedPoint.ONE, FixedPoint.ZERO));
        else
            direction /= distance;
        requiredInitialDistance = MathUtils.Clamp((distance - FixedPoint.Create(5)) / 15, FixedPoint.ZERO, FixedPoint.ONE);
        var height = sourcePosition.y;
        var steepness = FixedPoint.ONE - InitialNearness * InitialNearness;
        vy = (FixedPoint.CreateFromRaw(90) + FixedPoint.CreateFromRaw(494) * steepness) * (height * height * Gravity / (distance * 2)).Sqrt();
        velocityXY = direction;
    }

    public event Action? DestroyObservers;

    public ActionWrapper<IShell> HitObservers { get; set; } = new();

    public ActionWrapper<FieldElement> HitElemObservers { get; set; } = new();

    public VectorFixedPoint3 Position3d => position;

    public VectorFixedPoint3 Velocity => new(velocityXY.x, vy, velocityXY.y);

    /// <summary>Point that the missile's nose faces.</summary>
    public VectorFixedPoint3 FacingPosition { get; private set; }

    public FieldElement TargetElement => target;

    public FieldElement OwnerElement { get; }

    public int LifeTime => 50;

    public bool MuteSE => false;

    private VectorFixedPoint2 GroundPosition => position.ToVector2dRemoveY();

    /// <summary>1 if the meeting point was at most 5 cells away when the missile was created; 0 if it was 20 cells away or more.</summary>
    private FixedPoint InitialNearness => FixedPoint.ONE - requiredInitialDistance;

    public void Launch()
    {
        if (launched)
            return;
        launched = true;
        field.Scheduler!.AddTask(1, Tracking);
    }

    public void Cancel()
    {
        DestroyObservers?.Invoke();
        field.SafeRemoveTask(Tracking);
    }

    /// <summary>Returns where the target will be when the missile has covered the distance.</summary>
    public VectorFixedPoint2 EstimateCollisionPosition(FixedPoint distance)
    {
        var time = distance * ((FixedPoint.CreateFromRaw(56990) + distance * FixedPoint.CreateFromRaw(7006)) >> 8);
        return target.Position + target.VelocityVector * time;
    }

    private FixedPoint GetDistanceToTarget() => (target.Position - GroundPosition).ApproximateMagnitude;

    private void Tracking()
    {
        if (!target.IsAlive)
        {
            Cancel();
            return;
        }
        var collisionPosition = EstimateCollisionPosition(GetDistanceToTarget());
        var offset = collisionPosition - GroundPosition;
        var distance = offset.ApproximateMagnitude;
        var speed = velocityXY.ApproximateMagnitude;
        var timeToMeeting = distance / speed;
        var inertia = GetAccelerationDivisor(speed, timeToMeeting);
        UpdateVerticalSpeed(timeToMeeting);
        if (distance > FixedPoint.ONE)
        {
            position += (offset / distance * speed / 30).ToVector3dAppendY(vy / 3);
            if (speed < TOP_SPEED)
                velocityXY += offset / inertia;
        }
        var rise = vy * timeToMeeting;
        var nose = position.y + (rise >= FixedPoint.ZERO ? (FixedPoint.ONE + InitialNearness * 3) * rise * rise : -(rise * 10 * rise));
        FacingPosition = collisionPosition.ToVector3dAppendY(nose);
        if (distance <= FixedPoint.ONE)
        {
            HitObservers.Execute(this);
            HitElemObservers.Execute(target);
            Cancel();
        }
        else if (distance > maxRange)
        {
            Cancel();
        }
    }

    /// <summary>
    /// Returns a divisor for the acceleration towards the meeting point. The faster the missile and the nearer the point, the smaller it is.
    /// </summary>
    private int GetAccelerationDivisor(FixedPoint speed, FixedPoint timeToMeeting)
    {
        var k = (speed >> 2) + InitialNearness * 2 * InitialNearness;
        var wanted = (FixedPoint.Create(12) / (MathUtils.Max(FixedPoint.SMALLEST_FRACTION, k * k) + FixedPoint.ONE / (FixedPoint.ONE + timeToMeeting))).ToInt();
        var low = (FixedPoint.Create(15) + requiredInitialDistance * 35).ToInt();
        var high = (FixedPoint.Create(500) + requiredInitialDistance * 1000).ToInt();
        return Math.Clamp(wanted, low, high);
    }

    /// <summary>Accelerates the missile upwards or downwards, towards the height of its target.</summary>
    private void UpdateVerticalSpeed(FixedPoint timeToMeeting)
    {
        var missingHeight = target.FixedAltitude - (position.y + vy * timeToMeeting);
        var steepestFall = FixedPoint.CreateFromRaw(-27) - (InitialNearness * 13 >> 8);
        vy += MathUtils.Clamp(missingHeight / 20, steepestFall, FixedPoint.CreateFromRaw(50));
        // Subtracts about vy² / 128.
        vy = (vy >> 1) + vy / (FixedPoint.TWO + (vy >> 5));
    }
}
