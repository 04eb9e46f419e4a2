using System.Collections;

namespace Tovari;

public interface IAsyncOperation
{
    bool isDone { get; }

    /// <summary>From 0 to 1.</summary>
    float progress { get; }

    string Tag { get; }
}

/// <summary>
/// Work in three steps: one on the main thread, one beside it, and again one on the main thread. Run it as a routine; an
/// error ends it and is kept.
/// </summary>
public class AsyncOperationSimple(Action? startAction, Action? action, Action? endAction, string tag) : IAsyncOperation
{
    public bool isDone { get; private set; }

    public float progress => isDone ? 1 : 0;

    public string Tag { get; } = tag;

    public Exception? Error { get; private set; }

    public IEnumerator Run()
    {
        if (!Try(startAction))
            yield break;
        if (action != null)
        {
            var work = Task.Run(action);
            while (!work.IsCompleted)
                yield return null;
            Error = work.Exception?.GetBaseException();
        }
        isDone = Error == null && Try(endAction);
    }

    private bool Try(Action? step)
    {
        try
        {
            step?.Invoke();
            return true;
        }
        catch (Exception error)
        {
            Error = error;
            return false;
        }
    }
}
