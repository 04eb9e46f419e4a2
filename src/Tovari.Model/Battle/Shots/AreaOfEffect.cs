namespace Tovari;

/// <summary>An area that raises <see cref="HitObservers"/> at regular intervals. Handlers then query the units and elements that it covers.</summary>
public interface IAreaOfEffect : IPositioned
{
    event Action<IAreaOfEffect> HitObservers;

    /// <summary>The far end of a cone-shaped area; zero for other shapes.</summary>
    VectorFixedPoint3 LimitPosition { get; }

    IEnumerable<Unit> GetHitUnits(Units targets);

    IEnumerable<T> GetHitMapElements<T>() where T : MapElement;

    /// <summary>Returns the traps in the area. For traps that move, their current position counts.</summary>
    IEnumerable<T> GetHitTraps<T>() where T : MapElement;

    void Destroy();
}

/// <summary>A circular area. It covers walking and flying units, regardless of <c>isFlying</c>.</summary>
public class CircleAreaOfEffect(Field field, VectorFixedPoint3 position, int maxRange, int damageTicks, int framesPerTick, bool isFlying, int startupFrames)
    : baseAreaOfEffect(field, position, maxRange, damageTicks, framesPerTick, isFlying, startupFrames)
{
    public override IEnumerable<Unit> GetHitUnits(Units targets) => targets.GetInRange(rangeCondition, isFlying).Where(static unit => unit.IsAlive);

    public override IEnumerable<T> GetHitMapElements<T>() => field.GetMapElementsInRange<T>(rangeCondition).Where(static element => element.IsAlive);

    public override IEnumerable<T> GetHitTraps<T>()
    {
        var centre = field.Map.GetXY(rangeCondition.Position);
        var cells = RangeMatrix.Get(0, rangeCondition.RangeMax).GetInRangeXYsSet();
        return GetAlive<T>().Where(trap =>
        {
            var cell = field.Map.GetXY(GetTrapPos(trap));
            return cells.Contains(new VectorInt2(cell.t1 - centre.t1, cell.t2 - centre.t2));
        });
    }
}
