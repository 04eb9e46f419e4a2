namespace Tovari;

/// <summary>A band from the area's position to the castle.</summary>
public class RectangularAreaOfEffect : baseAreaOfEffect
{
    // Raw fixed-point numbers with 8 fraction bits. The two lengths have 16, because they are compared with products of such numbers.
    private readonly int cos;
    private readonly int sin;
    private readonly int halfLength;
    private readonly int halfWidth;
    private readonly VectorFixedPoint2 centerPos;

    /// <param name="maxRange">Half of the band's width, in cells.</param>
    public RectangularAreaOfEffect(
        Field field, VectorFixedPoint3 position, int maxRange, int damageTicks, int framesPerTick, bool isFlying, int startupFrames)
        : base(field, position, maxRange, damageTicks, framesPerTick, isFlying, startupFrames)
    {
        var start = rangeCondition.Position;
        // Without a castle the band has no length and covers nothing.
        var offset = (field.Castle?.Position ?? start) - start;
        var angle = FixedPoint.ATan2(offset.x, offset.y);
        (cos, sin) = (FixedPoint.Cos(angle).GetRaw(), FixedPoint.Sin(angle).GetRaw());
        var half = (offset.Magnitude >> 1).GetRaw();
        centerPos = start + new VectorFixedPoint2(FixedPoint.CreateFromRaw((half * cos) >> 8), FixedPoint.CreateFromRaw((half * sin) >> 8));
        (halfLength, halfWidth) = (half << 8, maxRange << 16);
    }

    public override IEnumerable<Unit> GetHitUnits(Units targets)
    {
        foreach (var unit in targets.All)
        {
            if (unit.IsAlive && unit.IsFlying == isFlying && IsInBand(unit.Position))
                yield return unit;
        }
    }

    public override IEnumerable<T> GetHitMapElements<T>() => GetAlive<T>().Where(element => IsInBand(element.Position));

    public override IEnumerable<T> GetHitTraps<T>() => GetAlive<T>().Where(trap => IsInBand(GetTrapPos(trap)));

    private bool IsInBand(VectorFixedPoint2 point)
    {
        var (x, y) = ((point.x - centerPos.x).GetRaw(), (point.y - centerPos.y).GetRaw());
        return Math.Abs(sin * y + x * cos) < halfLength && Math.Abs(y * cos - x * sin) < halfWidth;
    }
}
