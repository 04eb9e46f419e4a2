/*
 * Computes a whole flight when it is constructed, then plays it back one step per scheduler call
 * after Launch. The countdown alone decides when it hits; positions are never compared with the
 * target. Landing or Cancel takes the task off the field and tells DestroyObservers.
 */
namespace Tovari;

/// <summary>A projectile that flies in a flat arc at an even speed, and always reaches its target.</summary>
public class Arrow : IShell, IDestroyable
{
    private static readonly FixedPoint DefaultGravity = FixedPoint.Create(8) / 225;

    private readonly Field field;
    private readonly FixedPoint gravity;
    private VectorFixedPoint3 position;
    private VectorFixedPoint3 velocity;
    private int timeToTarget;
    private bool launched;

    /// <param name="arrowSpeed">Cells a frame over the ground.</param>
    /// <param name="fireDistance">How far in front of the position the flight begins.</param>
    /// <param name="gravity">0 for the usual one.</param>
    public Arrow(Field field, VectorFixedPoint3 position, VectorFixedPoint2 target, FixedPoint targetHeight, FixedPoint arrowSpeed,
        FixedPoint fireDistance, FixedPoint gravity, FieldElement ownerElement, FieldElement? targetElement)
    {
        (this.field, this.position, OwnerElement, TargetElement) = (field, position, ownerElement, targetElement);
        this.gravity = gravity = gravity <= FixedPoint.ZERO ? DefaultGravity : gravity;
        // The arc ends at twice the given target height.
        var landingHeight = targetHeight << 1;
        var way = target - position.ToVector2dRemoveY();
        // Also turns way into a unit vector, which the lines below use as the direction.
        var distance = way.NormalizeAndGetMagnitude();
        if (fireDistance != FixedPoint.ZERO)
        {
            this.position += (way * fireDistance).ToVector3dAppendY(FixedPoint.ZERO);
            distance = MathUtils.Max(distance - fireDistance, FixedPoint.SMALLEST_FRACTION);
        }
        // The lower bound keeps the divisions by time below from dividing by zero when the
        // distance is 0.
        var time = MathUtils.Max(distance / arrowSpeed, FixedPoint.SMALLEST_FRACTION);
        // Velocity uses the unrounded time, so the end can be slightly off: 10.2 cells at 0.5 a
        // frame take 20.4 frames, and 20 steps cover 10.
        timeToTarget = time.RoundToInt();
        // The steps lose gravity * time² / 2 in height altogether. Half of gravity * time as
        // upward speed makes up for that, and the second term spreads the height difference over
        // the flight.
        velocity = (way * (distance / time)).ToVector3dAppendY(((gravity * time) >> 1) + (landingHeight - position.y) / time);
    }

    public event Action? DestroyObservers;

    public ActionWrapper<IShell> HitObservers { get; set; } = new();

    public ActionWrapper<FieldElement> HitElemObservers { get; set; } = new();

    public VectorFixedPoint3 Position3d => position;

    public VectorFixedPoint3 Velocity => velocity;

    public FieldElement? TargetElement { get; }

    public FieldElement? OwnerElement { get; }

    public int LifeTime => timeToTarget;

    public bool MuteSE => false;

    public void Launch()
    {
        if (launched)
            return;
        // Guards against a second task, which would move the arrow twice a frame.
        launched = true;
        field.Scheduler!.AddTask(1, LogicUpdate);
    }

    /// <summary>
    /// Ends the flight without a hit. DestroyObservers run even if the arrow was never launched.
    /// </summary>
    public void Cancel()
    {
        if (launched)
            field.SafeRemoveTask(LogicUpdate);
        launched = false;
        DestroyObservers?.Invoke();
    }

    private void LogicUpdate()
    {
        position += velocity;
        // Half of gravity here and all of it in the velocity make the steps follow the exact
        // parabola.
        position.y -= gravity >> 1;
        velocity.y -= gravity;
        if (--timeToTarget > 0)
            return;
        // Hits are reported before destruction, and the element's observers are skipped for a shot
        // without a target element.
        HitObservers.Execute(this);
        if (TargetElement != null)
            HitElemObservers.Execute(TargetElement);
        field.SafeRemoveTask(LogicUpdate);
        DestroyObservers?.Invoke();
    }
}
