namespace Tovari;

/// <summary>
/// Counts the frames of a simulation and runs its tasks. The order of the tasks influences the result of a battle. Two delegates for the same
/// method of the same object are the same task.
/// </summary>
public class Scheduler
{
    /// <summary>Frames in one simulated second.</summary>
    public const int FIXED_FPS = 50;

    public const float INVERSE_FIXED_FPS = 0.02f;

    private readonly ClearableList<ScheduleElement> schedule = new();
    private readonly ClearableList<Action> toRemove = new();

    /// <summary>Indexes of the one-time tasks that ran in the current frame, ascending.</summary>
    private readonly Queue<int> toRemoveElems = new();

    private Action? lateAction;

    /// <summary>Index of the running task. Between frames, the number of tasks that the last frame had.</summary>
    private int index;

    private int gameTime;

    /// <summary>The number of the current frame or, between frames, of the next one.</summary>
    public int GameTime => gameTime;

    /// <summary>The frame after which the clock stops; negative for no limit.</summary>
    public int TimeLimit { get; set; } = -1;

    public bool HasBattleStarted => gameTime > 0;

    public bool IsOver => TimeLimit >= 0 && TimeLimit < gameTime;

    public bool IsInfinity => TimeLimit < 0;

    public void SetGameTime(int val) => gameTime = val;

    public void AddGameTime(int frame) => gameTime += frame;

    /// <summary>
    /// Adds a task. <paramref name="time"/> is an interval: 0 runs the task once, 1 in every frame, and n in every frame whose number is a
    /// multiple of n. Without a delay, a task that another task adds can still run in the same frame.
    /// </summary>
    public void AddTask(int time, Action task, int delay = 0) => schedule.Add(new ScheduleElement(task, gameTime + delay, time));

    /// <summary>
    /// Runs the action after the tasks of the current frame or, between frames, of the next one. Ignored if another action is already waiting.
    /// </summary>
    public void ExecuteLate(Action task) => lateAction ??= task;

    /// <summary>Removes a task. During a frame, a task whose turn is over stays in the list until all tasks have run.</summary>
    public void RemoveTask(Action task)
    {
        var isRunning = index < schedule.size;
        for (var i = isRunning ? index + 1 : 0; i < schedule.size; i++)
        {
            if (schedule[i].Task != task)
                continue;
            RemoveAtSwapBack(i);
            return;
        }
        if (isRunning)
            toRemove.Add(task);
    }

    public void Clear()
    {
        gameTime = 0;
        schedule.Clear();
        toRemove.Clear();
    }

    /// <summary>
    /// Runs one frame. An exception in a task ends the frame and is passed on to the caller. Even then, one-time tasks that ran are removed and the
    /// clock advances. Otherwise, the same task could fail again in every following frame.
    /// </summary>
    public void LogicUpdate()
    {
        try
        {
            RunTasks();
            lateAction?.Invoke();
            lateAction = null;
        }
        finally
        {
            if (TimeLimit < 0 || TimeLimit >= gameTime)
                gameTime++;
        }
    }

    private void RunTasks()
    {
        try
        {
            for (index = 0; index < schedule.size; index++)
            {
                var element = schedule[index];
                if (gameTime < element.StartTime)
                    continue;
                if (element.Interval == 0)
                    toRemoveElems.Enqueue(index);
                if (element.Interval is 0 or 1 || gameTime % element.Interval == 0)
                    element.Task();
            }
        }
        finally
        {
            index = schedule.size;
            ProcessRemoveTaskList();
        }
    }

    private void ProcessRemoveTaskList()
    {
        if (toRemoveElems.Count > 0)
            RemoveFinished();
        for (var i = 0; i < toRemove.size; i++)
            RemoveTaskInternal(toRemove[i]);
        toRemove.Clear();
    }

    private void RemoveFinished()
    {
        var write = toRemoveElems.Peek();
        for (var read = write; read < schedule.size; read++)
        {
            if (toRemoveElems.TryPeek(out var finished) && finished == read)
                toRemoveElems.Dequeue();
            else
                schedule[write++] = schedule[read];
        }
        schedule.RemoveRange(write, schedule.size - write);
        toRemoveElems.Clear();
    }

    private void RemoveTaskInternal(Action task)
    {
        for (var i = 0; i < schedule.size; i++)
        {
            if (schedule[i].Task != task)
                continue;
            RemoveAtSwapBack(i);
            return;
        }
    }

    private void RemoveAtSwapBack(int i)
    {
        var last = schedule.PopLast();
        if (i < schedule.size)
            schedule[i] = last;
    }

    private readonly struct ScheduleElement(Action task, int startTime, int interval)
    {
        public readonly Action Task = task;
        public readonly int StartTime = startTime;
        public readonly int Interval = interval;

        public override string ToString() => $"SE:{StartTime}::{Interval}";
    }
}
