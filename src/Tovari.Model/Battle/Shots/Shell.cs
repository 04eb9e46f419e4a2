namespace Tovari;

/// <summary>A projectile that flies in an arc. If the arc is low and the target near, it explodes in the first half of the flight.</summary>
public class Shell : Projectile
{
    private static readonly FixedPoint DefaultGravity = FixedPoint.Create(20) / 225;

    /// <summary>Projectiles with at least this <c>maxHeight</c> don't explode early.</summary>
    private static readonly FixedPoint HIGH_ARC_HEIGHT = FixedPoint.Create(40);

    /// <summary>Largest distance from the target along each horizontal axis for an early explosion: about 1.44 cells.</summary>
    private static readonly FixedPoint BURST_DISTANCE = FixedPoint.CreateFromRaw(369);

    private readonly VectorFixedPoint2 targetPosition;
    private readonly int halfTimeToTarget;
    private readonly bool canExplodeEarly;
    private readonly FixedPoint gravity;

    /// <param name="maxHeight">Determines the height of the arc. Has no effect below twice the <paramref name="targetHeight"/>.</param>
    /// <param name="heightScaling">Makes the arc higher the farther away the target is; 0 for the same height at any distance.</param>
    /// <param name="fireDistance">Distance from the position to the start of the flight, in cells.</param>
    /// <param name="gravity">0 for the default.</param>
    public Shell(Field field, VectorFixedPoint3 position, VectorFixedPoint2 target, FixedPoint targetHeight, FixedPoint maxHeight,
        FixedPoint heightScaling, FixedPoint fireDistance, FixedPoint gravity, FieldElement ownerElement, FieldElement? targetElement,
        bool muteSE)
        : base(field, ownerElement, targetElement)
    {
        (this.position, targetPosition, MuteSE) = (position, target, muteSE);
        this.gravity = gravity = gravity <= FixedPoint.ZERO ? DefaultGravity : gravity;
        var landingHeight = targetHeight << 1;
        var top = MathUtils.Max(landingHeight, maxHeight);
        canExplodeEarly = position.y > FixedPoint.ZERO && top < HIGH_ARC_HEIGHT;

        var direction = target - position.ToVector2dRemoveY();
        var distance = direction.NormalizeAndGetMagnitude();
        if (fireDistance != FixedPoint.ZERO)
        {
            this.position += (direction * fireDistance).ToVector3dAppendY(FixedPoint.ZERO);
            distance = MathUtils.Max(distance - fireDistance, FixedPoint.SMALLEST_FRACTION);
        }
        if (heightScaling > FixedPoint.ZERO)
            top += distance * heightScaling;

        var rise = top - position.y;
        var lift = ((rise.Abs() * gravity) * 2 / 3).Sqrt();
        if (rise < FixedPoint.ZERO)
            lift = -lift;
        var time = (lift + (lift * lift + gravity * 2 * (position.y - landingHeight)).Sqrt()) / gravity;
        timeToTarget = time.RoundToInt();
        halfTimeToTarget = (time >> 1).RoundToInt();
        velocity = (direction * (distance / time)).ToVector3dAppendY(lift);
    }

    public override bool MuteSE { get; }

    protected override void LogicUpdate()
    {
        position += velocity;
        velocity.y -= gravity;
        timeToTarget--;
        if (timeToTarget <= 0 || canExplodeEarly && timeToTarget >= halfTimeToTarget && IsOverTarget())
            Hit();
    }

    private bool IsOverTarget() =>
        (position.x - targetPosition.x).Abs() <= BURST_DISTANCE && (position.z - targetPosition.y).Abs() <= BURST_DISTANCE;
}
