/*
 * Tests the Scheduler, which runs tasks in numbered frames: their intervals and delays, changes to
 * the task list during a frame, late actions, the time limit and exceptions. The tasks add their
 * names to finishedTasks, so a test can compare what ran and in which order. Each LogicUpdate is
 * one frame, in which the tasks still see the current game time before it advances.
 */
namespace Tovari;

public class SchedulerTests
{
    private readonly Scheduler scheduler = new();
    private readonly List<string> finishedTasks = [];

    [Fact]
    public void Tasks_run_once_or_in_frames_that_are_multiples_of_their_interval()
    {
        scheduler.SetGameTime(60);
        // Interval 0 means that a task runs once, here after a delay of 2 frames, in frame 62.
        scheduler.AddTask(0, CreateTask("once"), 2);
        scheduler.AddTask(50, CreateTask("each second"));
        scheduler.AddTask(1, CreateTask("always"));
        // Covers the frames 60 to 100, so the task with interval 50 is due just in the last one.
        Run(41);

        Assert.Equal(41, finishedTasks.Count(task => task == "always"));
        // The times are calculated from the positions in the list: the third and fourth entries
        // both belong to frame 62.
        Assert.Equal(["always 60", "always 61", "once 62", "always 62"], finishedTasks.Take(4).Select((task, i) => $"{task} {60 + Math.Min(i, 2)}"));
        Assert.Equal(["each second", "always"], finishedTasks[^2..]);
        Assert.Equal(101, scheduler.GameTime);
    }

    [Fact]
    public void A_task_added_by_another_runs_in_the_same_frame()
    {
        scheduler.AddTask(0, () => scheduler.AddTask(0, CreateTask("inner")));
        // Three frames show that the inner task runs exactly once.
        Run(3);
        Assert.Equal(["inner"], finishedTasks);
    }

    [Fact]
    public void A_task_removed_before_its_turn_does_not_run_in_that_frame()
    {
        scheduler.AddTask(1, RemoveFirstAndItself);
        scheduler.AddTask(1, First);
        scheduler.AddTask(1, Second);
        // The first frame runs "remove" and "second", the next one just "second".
        Run(2);
        // The last task moves to the place of the removed one, so it still runs in the same frame.
        Assert.Equal(["remove", "second", "second"], finishedTasks);

        void RemoveFirstAndItself()
        {
            finishedTasks.Add("remove");
            scheduler.RemoveTask(First);
            scheduler.RemoveTask(RemoveFirstAndItself);
        }

        void First() => finishedTasks.Add("first");

        void Second() => finishedTasks.Add("second");
    }

    [Fact]
    public void Only_one_late_action_runs_per_frame_and_after_all_tasks()
    {
        scheduler.AddTask(0, () => scheduler.ExecuteLate(CreateTask("late")));
        scheduler.AddTask(0, () => scheduler.ExecuteLate(CreateTask("too late")));
        scheduler.AddTask(0, CreateTask("task"));
        // The second frame shows that the rejected late action is dropped, not postponed.
        Run(2);
        Assert.Equal(["task", "late"], finishedTasks);
    }

    [Fact]
    public void Game_time_stops_after_the_time_limit()
    {
        scheduler.TimeLimit = 2;
        scheduler.AddTask(1, () => finishedTasks.Add(scheduler.IsOver.ToString()));
        Run(4);
        // Frames 0 to 2 are within the limit. The game is over at 3, where the time stays although
        // the fourth update still runs the tasks.
        Assert.Equal((3, true), (scheduler.GameTime, scheduler.IsOver));
        Assert.Equal(["False", "False", "False", "True"], finishedTasks);
    }

    [Fact]
    public void When_a_task_throws_the_remaining_tasks_run_in_the_next_frame()
    {
        scheduler.AddTask(0, CreateTask("before"));
        scheduler.AddTask(0, () => throw new InvalidOperationException());
        scheduler.AddTask(0, CreateTask("after"));
        Assert.Throws<InvalidOperationException>(scheduler.LogicUpdate);
        Assert.Equal(["before"], finishedTasks);
        // Neither "before" nor the throwing task runs again, so both have left the list. The
        // failed frame counts as well, which makes the game time 1 + 2 = 3.
        Run(2);
        Assert.Equal(["before", "after"], finishedTasks);
        Assert.Equal(3, scheduler.GameTime);
    }

    private Action CreateTask(string name) => () => finishedTasks.Add(name);

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            scheduler.LogicUpdate();
    }
}
