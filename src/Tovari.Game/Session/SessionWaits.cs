using System.Collections;

namespace Tovari;

internal static class SessionWaits
{
    private static bool IsChangingSoundScene => SoundManager.SceneManagerComp is { IsTransitionning: true };

    /// <summary>Asks at once and then in every frame.</summary>
    public static IEnumerator Until(Func<bool> condition, Action then)
    {
        while (!condition())
            yield return null;
        then();
    }

    /// <summary>Runs the routine with all that it waits for. After an error in any of it the handler comes, once everything is cleaned up.</summary>
    public static IEnumerator Guarded(IEnumerator routine, Action<Exception> handler)
    {
        var errors = new List<Exception>();
        yield return RunUntilError(routine, errors);
        if (errors.Count == 0)
            yield break;
        // Whoever began the routine may not have gone on yet.
        yield return null;
        handler(errors[0]);
    }

    public static IEnumerator ForSoundScene(Action then)
    {
        // The end of the load lets the player be told things, which a window that opens only then would close.
        using var load = IsChangingSoundScene ? Loader.StartLoad(LoadingMode.FullScreen) : null;
        while (IsChangingSoundScene)
            yield return null;
        then();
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
