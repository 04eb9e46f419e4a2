using System.Collections;
using Tovari.Engine;

namespace Tovari;

public interface IAsyncOperation
{
    bool isDone { get; }

    /// <summary>The completed share, from 0 to 1.</summary>
    float progress { get; }

    string Tag { get; }
}

public class AsyncOperationWrapper(AssetRequest source, string tag) : IAsyncOperation
{
    public bool isDone => source.IsDone;

    public float progress => source.Progress;

    public string Tag => tag;
}

/// <summary>
/// Runs up to three steps: on the main thread, on a background thread, and again on the main thread. Any of the steps may be null. The constructor
/// starts the operation and returns immediately. After an exception, which is stored in <see cref="Error"/>, the remaining steps are skipped and
/// <see cref="isDone"/> stays false.
/// </summary>
public class AsyncOperationSimple : IAsyncOperation
{
    private readonly World world = World.Current;

    /// <summary>The second step, which runs on a background thread.</summary>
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

    /// <summary>Runs the second step on a background thread, and then the last one on the main thread.</summary>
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
