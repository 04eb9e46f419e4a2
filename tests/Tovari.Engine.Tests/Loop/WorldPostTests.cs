/*
 * Checks when World.Post runs its work: in the next Step, on the stepping thread, and without
 * running work posted meanwhile.
 */
namespace Tovari.Engine.Tests;

public class WorldPostTests
{
    [Fact]
    public void Work_posted_by_another_thread_runs_in_the_next_frame()
    {
        using var world = new World();
        var ranOn = 0;
        var other = new Thread(() => world.Post(() => ranOn = Environment.CurrentManagedThreadId));
        other.Start();
        other.Join();

        Assert.Equal(0, ranOn);
        world.Step();
        Assert.Equal(Environment.CurrentManagedThreadId, ranOn);
    }

    [Fact]
    public void Work_posted_during_posted_work_runs_one_frame_later()
    {
        using var world = new World();
        var runs = 0;
        void PostAgain()
        {
            // The limit lets a wrong Step end too: one that emptied the queue completely would
            // give 5 runs instead of 1.
            if (++runs < 5)
                world.Post(PostAgain);
        }

        world.Post(PostAgain);
        world.Step();
        Assert.Equal(1, runs);
    }
}
