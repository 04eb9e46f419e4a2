/*
 * Runs AsyncOperationSimple and ThreadUtils in a World that is stepped by hand. The constructor
 * adds a RoutineLauncher to that world, and Finish then steps it until the operation has succeeded
 * or failed. Steps and abort handlers report through RecordStep to one log, which shows both their
 * order and whether they ran on the thread that constructed the test.
 */
namespace Tovari;

public sealed class AsyncOperationTests : IDisposable
{
    private readonly World world = new();
    private readonly List<string> log = [];
    private readonly int mainThreadId = Environment.CurrentManagedThreadId;

    public AsyncOperationTests() => new SceneObject("Launcher").AddComponent<RoutineLauncher>();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Steps_run_in_order_and_only_the_middle_one_in_the_background()
    {
        var operation = new AsyncOperationSimple(() => RecordStep("start"), () => RecordStep("work"), () => RecordStep("end"), "tag");
        // Constructing the operation runs nothing; the first step waits until the world is
        // stepped.
        Assert.Equal((0, ""), (operation.progress, string.Join(' ', log)));
        Finish(operation);
        Assert.Equal((1, "start:True work:False end:True"), (operation.progress, string.Join(' ', log)));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void An_error_in_any_step_ends_the_operation(int failing)
    {
        var steps = Enumerable.Range(0, 3).Select(i => (Action)(() =>
        {
            // Logged before the throw, so the failing step counts too: if step 1 fails, the log
            // holds 2 entries and step 2 is missing.
            RecordStep(i.ToString());
            if (i == failing)
                throw new InvalidOperationException("broken");
        })).ToArray();
        var operation = new AsyncOperationSimple(steps[0], steps[1], steps[2], "");
        Finish(operation);
        Assert.Equal((false, "broken", failing + 1), (operation.isDone, operation.Error?.Message, log.Count));
    }

    [Fact]
    public void Killing_all_threads_affects_only_those_of_the_current_world()
    {
        var thread = StartWaitingThread();
        // The new world becomes the current one, so the second thread belongs to it and must
        // survive the first kill.
        using var other = new World();
        var neighbour = StartWaitingThread();
        World.SetCurrent(world);
        ThreadUtils.KillAllThreadsAndWaitEnd();
        Assert.Equal((false, true, "abort:True"), (thread.IsAlive, neighbour.IsAlive, string.Join(' ', log)));

        World.SetCurrent(other);
        ThreadUtils.KillAllThreadsAndWaitEnd();
        Assert.Equal((false, "abort:True abort:True"), (neighbour.IsAlive, string.Join(' ', log)));
    }

    private Thread StartWaitingThread()
    {
        using var started = new ManualResetEventSlim();
        var thread = new ThreadUtils.UserThread(
            () =>
            {
                started.Set();
                Thread.Sleep(Timeout.Infinite);
                RecordStep("end");
            },
            () => RecordStep("abort"));
        thread.Start();
        // Waits until the thread is really inside its action. It then sleeps forever, so "end"
        // could appear in the log only if the sleep were cut short and the action went on.
        started.Wait();
        return thread.Thread;
    }

    /// <summary>Logs the step and whether it runs on the main thread.</summary>
    private void RecordStep(string step)
    {
        // Steps on background threads write to the same list, which isn't thread-safe.
        lock (log)
            log.Add($"{step}:{Environment.CurrentManagedThreadId == mainThreadId}");
    }

    /// <summary>
    /// Checks Error as well, because isDone stays false after a failure and the wait would
    /// otherwise run until it times out.
    /// </summary>
    private void Finish(AsyncOperationSimple operation) => Polling.WaitUntil(() =>
    {
        world.Step(0.05f);
        return operation.isDone || operation.Error != null;
    }, "The operation didn't end");
}
