/*
 * Checks that coroutines of a CoStopperMonoBehaviour run their finally blocks when they are
 * stopped singly, all together or by the destruction of their host. Each test coroutine logs its
 * name on cleanup, so a duplicate name would reveal a second cleanup.
 */
using System.Collections;

namespace Tovari;

public sealed class RoutineManagerTests : IDisposable
{
    private readonly World world = new();
    private readonly List<string> log = [];

    public void Dispose() => world.Dispose();

    [Fact]
    public void Stopped_coroutines_are_cleaned_up_exactly_once()
    {
        var host = new SceneObject("host").AddComponent<RoutineOwner>();
        var first = host.StartCoroutine(RunUntilStopped("first"));
        host.StartCoroutine(RunUntilStopped("second"));
        host.StopCoroutine(first);
        host.StopCoroutine(first);
        // No frame has passed, yet the finally block ran. StartCoroutine must therefore have
        // advanced the iterator into its try block at once, since disposing an unstarted iterator
        // runs no finally.
        Assert.Equal(["first"], log);

        host.StopAllCoroutines();
        Assert.Equal(["first", "second"], log);

        host.StartCoroutine(RunUntilStopped("third"));
        Scene.DestroyNow(host.SceneObject);
        Assert.Equal(["first", "second", "third"], log);

        // These calls on a destroyed component don't fail, but no coroutine starts.
        host.StopAllCoroutines();
        Assert.False(host.StartCoroutine(RunUntilStopped("late")).IsRunning);
    }

    private IEnumerator RunUntilStopped(string name)
    {
        try
        {
            while (true)
                yield return null;
        }
        finally
        {
            log.Add(name);
        }
    }

    private sealed class RoutineOwner : CoStopperMonoBehaviour;
}
