namespace Tovari;

/// <summary>A projectile that flies in a flat arc. It always hits its target, even one that has moved away.</summary>
public class Arrow : Projectile
{
    private static readonly FixedPoint DefaultGravity = FixedPoint.Create(8) / 225;

    private readonly FixedPoint gravity;

    /// <param name="targetHeight">Half of the height at which the arrow lands.</param>
    /// <param name="arrowSpeed">Horizontal speed in cells per frame.</param>
    /// <param name="fireDistance">Distance from the position to the start of the flight, in cells.</param>
    /// <param name="gravity">0 for the default.</param>
    public Arrow(Field field, VectorFixedPoint3 position, VectorFixedPoint2 target, FixedPoint targetHeight, FixedPoint arrowSpeed,
        FixedPoint fireDistance, FixedPoint gravity, FieldElement ownerElement, FieldElement? targetElement)
        : base(field, ownerElement, targetElement)
    {
        this.position = position;
        this.gravity = gravity = gravity <= FixedPoint.ZERO ? DefaultGravity : gravity;
        var landingHeight = targetHeight << 1;
        var direction = target - position.ToVector2dRemoveY();
        var distance = direction.NormalizeAndGetMagnitude();
        if (fireDistance != FixedPoint.ZERO)
        {
            this.position += (direction * fireDistance).ToVector3dAppendY(FixedPoint.ZERO);
            distance = MathUtils.Max(distance - fireDistance, FixedPoint.SMALLEST_FRACTION);
        }
        var time = MathUtils.Max(distance / arrowSpeed, FixedPoint.SMALLEST_FRACTION);
        timeToTarget = time.RoundToInt();
        velocity = (direction * (distance / time)).ToVector3dAppendY(((gravity * time) >> 1) + (landingHeight - position.y) / time);
    }

    protected override void LogicUpdate()
    {
        position += velocity;
        position.y -= gravity >> 1;
        velocity.y -= gravity;
        if (--timeToTarget <= 0)
            Hit();
    }
}
