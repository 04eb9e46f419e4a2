/*
 * Checks that work posted by another thread waits for Step and then runs on the thread that calls
 * Step.
 */
namespace Tovari.Engine.Tests;

public class PostTests
{
    [Fact]
    public void Work_of_another_thread_runs_in_the_next_frame()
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
}
