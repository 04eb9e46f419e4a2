/*
 * Selects targets in two steps: a range query around the centre finds candidates, then IsInCone
 * compares their direction with the one fixed at construction. Units, map elements and traps share
 * this angle test.
 */
namespace Tovari;

/// <summary>A sector of a circle that faces a target. It covers walking and flying units, regardless of <see cref="IsFlying"/>.</summary>
public class ConeAreaOfEffect : baseAreaOfEffect
{
    /// <summary>Half of the sector's angle, in radians.</summary>
    private readonly FixedPoint arc;

    private readonly FixedPoint pointingAngle;

    /// <param name="angle">Full angle of the sector, in radians.</param>
    public ConeAreaOfEffect(Field field, VectorFixedPoint3 position, VectorFixedPoint2 target, int damageTicks, int framesPerTick, FixedPoint angle,
        int maxRange, bool isFlying, int startupFrames)
        : base(field, position, maxRange, damageTicks, framesPerTick, isFlying, startupFrames)
    {
        // Raised to the area's own height, so that the direction is horizontal and the limit lies
        // the full range away on the ground plane.
        TargetPosition = target.ToVector3dAppendY(position.y);
        var direction = (TargetPosition - position).Normalized;
        LimitPosition = position + direction * maxRange;
        arc = angle >> 1;
        pointingAngle = FixedPoint.ATan2(direction.x, direction.z);
    }

    public override VectorFixedPoint3 LimitPosition { get; }

    public override VectorFixedPoint3 TargetPosition { get; }

    public bool IsFlying => isFlying;

    public override IEnumerable<Unit> GetHitUnits(Units targets) =>
        targets.GetInRange(rangeCondition, isFlying).Where(unit => unit.IsAlive && IsInCone(unit.Position));

    public override IEnumerable<T> GetHitMapElements<T>() =>
        field.GetMapElementsInRange<T>(rangeCondition).Where(element => element.IsAlive && IsInCone(element.Position));

    public override IEnumerable<T> GetHitTraps<T>() =>
        field.GetTrapsInRange<T>(rangeCondition).Where(trap => trap.IsAlive && IsInCone(GetTrapPos(trap)));

    private bool IsInCone(VectorFixedPoint2 point)
    {
        var offset = point - rangeCondition.Position;
        // Must take its arguments in the same order as the pointing angle; the y of a 2D offset
        // corresponds to z in 3D.
        var angle = FixedPoint.ATan2(offset.x, offset.y) - pointingAngle;
        // Shifts by a full turn where the angles wrap around. With half an angle of 30°, a
        // difference of 340° becomes -20° and is inside; 50° becomes -310°, is shifted back to 50°
        // below and stays outside.
        if (angle > arc)
            angle -= FixedPoint.TWO_PI;
        if (angle < -arc)
            angle += FixedPoint.TWO_PI;
        return angle >= -arc && angle <= arc;
    }
}
