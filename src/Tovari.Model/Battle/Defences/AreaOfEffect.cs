/*
 * Models attack areas shaped as a disc, a cone or a band towards the castle. Creating one
 * schedules LogicUpdate in the shared base class, which counts frames, raises HitObservers at each
 * tick and finally calls Destroy. The areas deal no damage themselves: an observer queries what is
 * covered and acts on it. Place, direction and size are fixed at construction, while the positions
 * of targets are read at each query.
 */
namespace Tovari;

/// <summary>An area that calls its observers in a rhythm; each of them asks what the area covers at that moment.</summary>
public interface IAreaOfEffect : IPositioned
{
    event Action<IAreaOfEffect> HitObservers;

    /// <summary>The far end of the area.</summary>
    VectorFixedPoint3 LimitPosition { get; }

    /// <summary>
    /// The shapes below filter lazily, so life and place are checked during the enumeration. Copy
    /// the result first if handling a unit changes the list of targets.
    /// </summary>
    IEnumerable<Unit> GetHitUnits(Units targets);

    IEnumerable<T> GetHitMapElements<T>() where T : MapElement;

    IEnumerable<T> GetHitTraps<T>() where T : MapElement;

    void Destroy();
}

/// <summary>The rhythm that all shapes share. Nothing may be asked after the end.</summary>
public abstract class baseAreaOfEffect : IAreaOfEffect, IRotatingEffect, IDestroyable
{
    protected readonly Field field;
    protected readonly VectorFixedPoint3 position;
    protected readonly RangeCondition rangeCondition;
    protected readonly bool isFlying;

    private readonly int damageTicks;
    private readonly int framesPerTick;
    private readonly int startupFrames;
    private int frameCounter;

    /// <summary>
    /// Also starts the area, as there is no separate start call: the field needs a scheduler, and
    /// observers should be attached before its next update. The range condition ignores height.
    /// </summary>
    protected baseAreaOfEffect(Field field, VectorFixedPoint3 position, int maxRange, int damageTicks, int framesPerTick, bool isFlying, int startupFrames)
    {
        (this.field, this.position, this.isFlying) = (field, position, isFlying);
        (this.damageTicks, this.framesPerTick, this.startupFrames) = (damageTicks, framesPerTick, startupFrames);
        rangeCondition = new RangeCondition { Position = position.ToVector2dRemoveY(), RangeMax = maxRange };
        field.Scheduler!.AddTask(1, LogicUpdate);
    }

    public event Action<IAreaOfEffect>? HitObservers;

    public event Action? DestroyObservers;

    public VectorFixedPoint3 Position3d => position;

    public virtual VectorFixedPoint3 LimitPosition => VectorFixedPoint3.ZERO;

    public virtual VectorFixedPoint3 TargetPosition => VectorFixedPoint3.ZERO;

    public abstract IEnumerable<Unit> GetHitUnits(Units targets);

    public abstract IEnumerable<T> GetHitMapElements<T>() where T : MapElement;

    public abstract IEnumerable<T> GetHitTraps<T>() where T : MapElement;

    /// <summary>
    /// The observers are detached before they are called, so a second Destroy, even from within an
    /// observer, doesn't notify them again.
    /// </summary>
    public virtual void Destroy()
    {
        field.SafeRemoveTask(LogicUpdate);
        var observers = DestroyObservers;
        DestroyObservers = null;
        observers?.Invoke();
    }

    protected static VectorFixedPoint2 GetTrapPos<T>(T elem) where T : MapElement => elem is IMoveableTrap trap ? trap.CurrentPosition : elem.Position;

    protected IEnumerable<T> GetAlive<T>() where T : MapElement
    {
        foreach (var element in field.AliveMapElements)
        {
            if (element is T { IsAlive: true } wanted)
                yield return wanted;
        }
    }

    private void LogicUpdate()
    {
        // The startup is part of the total, not added to it. With 4 ticks of 30 frames and a
        // startup of 15, hits come at counts 15, 45, 75 and 105, and the area ends at 120. A
        // startup of 30 would leave only three hits, so keep it below framesPerTick.
        if (frameCounter >= framesPerTick * damageTicks)
        {
            Destroy();
            return;
        }
        var sinceStart = frameCounter - startupFrames;
        if (sinceStart >= 0 && sinceStart % framesPerTick == 0)
            HitObservers?.Invoke(this);
        frameCounter++;
    }
}

/// <summary>A disc. It covers fliers, too.</summary>
public class CircleAreaOfEffect(Field field, VectorFixedPoint3 position, int maxRange, int damageTicks, int framesPerTick, bool isFlying, int startupFrames)
    : baseAreaOfEffect(field, position, maxRange, damageTicks, framesPerTick, isFlying, startupFrames)
{
    public override IEnumerable<Unit> GetHitUnits(Units targets) => targets.GetInRange(rangeCondition, isFlying).Where(static unit => unit.IsAlive);

    public override IEnumerable<T> GetHitMapElements<T>() => field.GetMapElementsInRange<T>(rangeCondition).Where(static element => element.IsAlive);

    public override IEnumerable<T> GetHitTraps<T>()
    {
        // Traps are matched by cells, not by exact distance: with the centre in cell (10, 12), a
        // trap in (13, 11) is covered if the matrix contains the offset (3, -1).
        var centre = field.Map.GetXY(rangeCondition.Position);
        var cells = RangeMatrix.Get(0, rangeCondition.RangeMax).GetInRangeXYsSet();
        return GetAlive<T>().Where(trap =>
        {
            var cell = field.Map.GetXY(GetTrapPos(trap));
            return cells.Contains(new VectorInt2(cell.t1 - centre.t1, cell.t2 - centre.t2));
        });
    }
}

/// <summary>A sector that opens towards a target.</summary>
public class ConeAreaOfEffect : baseAreaOfEffect
{
    private readonly FixedPoint arc;
    private readonly FixedPoint pointingAngle;

    /// <param name="angle">The whole opening, in radians.</param>
    public ConeAreaOfEffect(Field field, VectorFixedPoint3 position, VectorFixedPoint2 target, int damageTicks, int framesPerTick, FixedPoint angle,
        int maxRange, bool isFlying, int startupFrames)
        : base(field, position, maxRange, damageTicks, framesPerTick, isFlying, startupFrames)
    {
        // Raising the target to the area's own height makes the direction horizontal, so maxRange
        // is a distance along the ground.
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

    /// <summary>
    /// Checks only the direction; the callers limit the distance. The difference of two angles can
    /// be off by a full turn: with the cone at 170 degrees, a point at -175 gives -345, which
    /// becomes 15 and lies within an arc of 20. A difference of 30 becomes -330, then 30 again, and
    /// stays outside.
    /// </summary>
    private bool IsInCone(VectorFixedPoint2 point)
    {
        var way = point - rangeCondition.Position;
        var angle = FixedPoint.ATan2(way.x, way.y) - pointingAngle;
        if (angle > arc)
            angle -= FixedPoint.TWO_PI;
        if (angle < -arc)
            angle += FixedPoint.TWO_PI;
        return angle >= -arc && angle <= arc;
    }
}

/// <summary>A band from the area's place to the castle.</summary>
public class RectangularAreaOfEffect : baseAreaOfEffect
{
    // All raw.
    private readonly int cos;
    private readonly int sin;
    private readonly int length;
    private readonly int width;
    private readonly VectorFixedPoint2 centerPos;

    /// <param name="maxRange">To either side of the line.</param>
    public RectangularAreaOfEffect(
        Field field, VectorFixedPoint3 position, int maxRange, int damageTicks, int framesPerTick, bool isFlying, int startupFrames)
        : base(field, position, maxRange, damageTicks, framesPerTick, isFlying, startupFrames)
    {
        var start = rangeCondition.Position;
        // Without a castle the band has no length and covers nothing.
        var way = (field.Castle?.Position ?? start) - start;
        var angle = FixedPoint.ATan2(way.x, way.y);
        (cos, sin) = (FixedPoint.Cos(angle).GetRaw(), FixedPoint.Sin(angle).GetRaw());
        // Raw values count 1/256, so a product of two counts 1/65536. It is shifted back for the
        // centre, while length and width are scaled up to match the products in IsInBand. For a
        // castle 10 cells away, half is 1280 and length 327680.
        var half = (way.Magnitude >> 1).GetRaw();
        centerPos = start + new VectorFixedPoint2(FixedPoint.CreateFromRaw((half * cos) >> 8), FixedPoint.CreateFromRaw((half * sin) >> 8));
        (length, width) = (half << 8, maxRange << 16);
    }

    /// <summary>
    /// Goes through all targets because the band can be longer than maxRange, which is only half
    /// its width.
    /// </summary>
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

    /// <summary>
    /// Measures the offset from the middle along the direction (cos, sin) and across it. With
    /// length 327680, cos 256 and sin 0, a point 4 cells along gives 262144 and is covered; at 5
    /// cells it gives 327680 and is not, since the edges are excluded.
    /// </summary>
    private bool IsInBand(VectorFixedPoint2 point)
    {
        var (x, y) = ((point.x - centerPos.x).GetRaw(), (point.y - centerPos.y).GetRaw());
        return Math.Abs(sin * y + x * cos) < length && Math.Abs(y * cos - x * sin) < width;
    }
}
