namespace Tovari;

/// <summary>
/// Moves a point in a straight line at constant speed. The point can end one step past its destination. The destination may be changed at any time,
/// even by a handler of <see cref="GoalObservers"/>.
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

    /// <param name="v">Speed in cells per frame.</param>
    /// <param name="autoLaunch">Whether the movement starts whenever a destination is set. Otherwise it waits for <see cref="Launch"/>.</param>
    public StraightMove(Field field, VectorFixedPoint3 source, VectorFixedPoint3 destination, FixedPoint v, bool autoLaunch)
    {
        (this.field, velocityN, position, this.autoLaunch) = (field, v, source, autoLaunch);
        if (autoLaunch)
            AddTask();
        Destination = destination;
    }

    /// <summary>Creates a point that doesn't move until its destination is set.</summary>
    public StraightMove(Field field, VectorFixedPoint3 source, FixedPoint v)
        : this(field, source, VectorFixedPoint3.ZERO, v, true) => IsStop = true;

    public event Action? DestroyObservers;

    public ActionWrapper GoalObservers { get; set; } = new();

    /// <summary>Raised after each step.</summary>
    public ActionWrapper LogicUpdateObservers { get; set; } = new();

    public virtual VectorFixedPoint3 Position3d => position;

    public VectorFixedPoint3 Velocity => velocity;

    public bool IsStop { get; set; }

    /// <summary>Steps since the destination was set. Incremented after <see cref="LogicUpdateObservers"/> is raised.</summary>
    public int Time { get; private set; }

    /// <summary>Total number of steps to the destination.</summary>
    public virtual int LifeTime { get; private set; }

    public VectorFixedPoint3 Destination
    {
        get => destination;
        set
        {
            destination = value;
            var offset = value - position;
            if (offset.SqrMagnitude <= FixedPoint.SMALLEST_FRACTION)
            {
                Arrive();
                return;
            }
            LifeTime = Math.Max(1, (offset.SqrMagnitude.Sqrt() / velocityN).RoundToInt());
            velocity = offset / LifeTime;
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
