/*
 * The constructor schedules LogicUpdate, which counts frames, raises HitObservers on each tick
 * after the startup, and calls Destroy when the lifetime is over. The area applies nothing itself:
 * a handler of HitObservers asks it through the GetHit methods what is inside at that moment.
 * Subclasses define the shape in those methods, with GetAlive and GetTrapPos as helpers.
 */
namespace Tovari;

/// <summary>Base class of areas of any shape. Raises <see cref="HitObservers"/> at regular intervals.</summary>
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

    /// <param name="damageTicks">Lifetime of the area in units of <paramref name="framesPerTick"/>, including the startup.</param>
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

    public virtual void Destroy()
    {
        field.SafeRemoveTask(LogicUpdate);
        // Cleared before the call, so that a repeated Destroy, even from one of these handlers,
        // doesn't notify them again.
        var observers = DestroyObservers;
        DestroyObservers = null;
        observers?.Invoke();
    }

    protected static VectorFixedPoint2 GetTrapPos<T>(T elem) where T : MapElement => elem is IMoveableTrap trap ? trap.CurrentPosition : elem.Position;

    protected IEnumerable<T> GetAlive<T>() where T : MapElement
    {
        // Evaluated lazily: an element that dies while the caller is still iterating is skipped
        // when its turn comes.
        foreach (var element in field.AliveMapElements)
        {
            if (element is T { IsAlive: true } wanted)
                yield return wanted;
        }
    }

    private void LogicUpdate()
    {
        // With 3 frames per tick, 4 ticks and a startup of 3, hits occur at counts 3, 6 and 9, and
        // the area is destroyed at 12. Without a startup there is also a hit at 0.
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
