using System.Collections;

namespace Tovari;

internal static class SessionRoutines
{
    private static bool IsChangingSoundScene => SoundManager.SceneManagerComp is { IsTransitionning: true };

    /// <summary>Runs the action when the condition is true. Checks it immediately, and then in each frame.</summary>
    public static IEnumerator WaitUntil(Func<bool> condition, Action action)
    {
        while (!condition())
            yield return null;
        action();
    }

    /// <summary>Runs a coroutine and the iterators that it yields. After an error in one of them, disposes them all and calls the handler.</summary>
    public static IEnumerator RunGuarded(IEnumerator routine, Action<Exception> handler)
    {
        var errors = new List<Exception>();
        yield return RunUntilError(routine, errors);
        if (errors.Count == 0)
            yield break;
        // Wait a frame, because the error may have occurred before StartCoroutine has returned to the caller.
        yield return null;
        handler(errors[0]);
    }

    public static IEnumerator WaitForSoundScene(Action action)
    {
        // The load ends only after the action. Otherwise, messages that wait for the end of a load could open first, and a window that the action
        // opens would close them.
        using var load = IsChangingSoundScene ? Loader.StartLoad(LoadingMode.FullScreen) : null;
        while (IsChangingSoundScene)
            yield return null;
        action();
        // Until the server has answered, the loading screen hides the town and the menu.
        while (load != null && Loader.IsPlayerAwaitingAnswer)
            yield return null;
    }

    private static IEnumerator RunUntilError(IEnumerator routine, List<Exception> errors)
    {
        using var cleanup = routine as IDisposable;
        while (errors.Count == 0 && TryStep(routine, errors))
            yield return routine.Current is IEnumerator part ? RunUntilError(part, errors) : routine.Current;
    }

    private static bool TryStep(IEnumerator routine, List<Exception> errors)
    {
        try
        {
            return routine.MoveNext();
        }
        catch (Exception error)
        {
            errors.Add(error);
            return false;
        }
    }
}
