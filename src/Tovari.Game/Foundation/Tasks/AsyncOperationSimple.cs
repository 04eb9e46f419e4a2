using System.Collections;
using Tovari.Engine;

namespace Tovari;

public interface IAsyncOperation
{
    bool isDone { get; }

    /// <summary>From 0 to 1.</summary>
    float progress { get; }

    string Tag { get; }
}

/// <summary>The load of an asset among other operations.</summary>
public class AsyncOperationWrapper(AssetRequest source, string tag) : IAsyncOperation
{
    public bool isDone => source.IsDone;

    public float progress => source.Progress;

    public string Tag => tag;
}

/// <summary>
/// Work in three steps: one on the main thread, one beside it, and again one on the main thread. It starts when it is made, and
/// any step may be missing. An error ends it and is kept.
/// </summary>
public class AsyncOperationSimple : IAsyncOperation
{
    private readonly World world = World.Current;
    private readonly Action? mainAction;
    private readonly Action? endAction;

    private volatile bool hasEnded;
    private volatile Exception? error;

    public AsyncOperationSimple(Action? startAction, Action? action, Action? endAction, string tag)
    {
        (mainAction, this.endAction, Tag) = (action, endAction, tag);
        if (startAction == null)
            LaunchMainAction();
        else
            RunOnMainThread(startAction, LaunchMainAction);
    }

    public bool isDone => hasEnded;

    public float progress => isDone ? 1 : 0;

    public string Tag { get; }

    public Exception? Error => error;

    public void MarkDone() => hasEnded = true;

    private void LaunchMainAction()
    {
        if (mainAction == null)
            LaunchEndAction();
        else
            new ThreadUtils.UserThread(() => Run(mainAction, LaunchEndAction)).Start();
    }

    private void LaunchEndAction()
    {
        if (endAction == null)
            MarkDone();
        else
            RunOnMainThread(endAction, MarkDone);
    }

    private void RunOnMainThread(Action step, Action next)
    {
        Step().LaunchRoutine(world);

        IEnumerator Step()
        {
            Run(step, next);
            yield return null;
        }
    }

    private void Run(Action step, Action next)
    {
        try
        {
            step();
        }
        catch (Exception caught) when (caught is not ThreadInterruptedException)
        {
            error = caught;
            return;
        }
        next();
    }
}
