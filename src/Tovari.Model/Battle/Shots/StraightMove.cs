namespace Tovari;

/// <summary>
/// Moves a point in a straight line at an even speed. It passes its destination by one step, in the frame in which it tells
/// that it arrived. A new destination may be set at any time, also on arrival.
/// </summary>
public class StraightMove : IDestroyable
{
    protected readonly Field field;
    private readonly FixedPoint velocityN;
    private readonly bool autoLaunch;
    private VectorFixedPoint3 position;
    private VectorFixedPoint3 destination;
    private VectorFixedPoint3 velocity;
    private bool addedTask;

    /// <param name="v">Cells a frame.</param>
    /// <param name="autoLaunch">Starts with each destination; otherwise it waits for <see cref="Launch"/>.</param>
    public StraightMove(Field field, VectorFixedPoint3 source, VectorFixedPoint3 destination, FixedPoint v, bool autoLaunch)
    {
        (this.field, velocityN, position, this.autoLaunch) = (field, v, source, autoLaunch);
        if (autoLaunch)
            AddTask();
        Destination = destination;
    }

    /// <summary>Waits for a destination.</summary>
    public StraightMove(Field field, VectorFixedPoint3 source, FixedPoint v)
        : this(field, source, VectorFixedPoint3.ZERO, v, true) => IsStop = true;

    public event Action? DestroyObservers;

    public ActionWrapper GoalObservers { get; set; } = new();

    /// <summary>After each step.</summary>
    public ActionWrapper LogicUpdateObservers { get; set; } = new();

    public virtual VectorFixedPoint3 Position3d => position;

    public VectorFixedPoint3 Velocity => velocity;

    public bool IsStop { get; set; }

    /// <summary>Steps since the destination was set.</summary>
    public int Time { get; private set; }

    /// <summary>Steps to the destination.</summary>
    public virtual int LifeTime { get; private set; }

    public VectorFixedPoint3 Destination
    {
        get => destination;
        set
        {
            destination = value;
            var way = value - position;
            if (way.SqrMagnitude <= FixedPoint.SMALLEST_FRACTION)
            {
                Arrive();
                return;
            }
            LifeTime = Math.Max(1, (way.SqrMagnitude.Sqrt() / velocityN).RoundToInt());
            velocity = way / LifeTime;
            Time = 0;
            if (autoLaunch)
                Launch();
        }
    }

    public virtual void Launch()
    {
        AddTask();
        IsStop = false;
    }

    public virtual void Cancel() => Destroy();

    public void Destroy()
    {
        DestroyNoObserver();
        DestroyObservers?.Invoke();
    }

    public void DestroyNoObserver()
    {
        field.SafeRemoveTask(LogicUpdate);
        addedTask = false;
    }

    private void LogicUpdate()
    {
        if (IsStop)
            return;
        position += velocity;
        LogicUpdateObservers.Execute();
        if (Time >= LifeTime)
            Arrive();
        Time++;
    }

    private void Arrive()
    {
        IsStop = true;
        DestroyNoObserver();
        GoalObservers.Execute();
        DestroyObservers?.Invoke();
    }

    private void AddTask()
    {
        if (addedTask)
            return;
        addedTask = true;
        field.Scheduler!.AddTask(1, LogicUpdate);
    }
}
