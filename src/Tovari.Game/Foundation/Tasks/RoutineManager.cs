using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The routines of one component, each of which can be stopped with its clean-up.</summary>
public class RoutineManager(Component parent)
{
    public Coroutine Start(IEnumerator routine) => parent.StartCoroutine(routine);

    /// <summary>Ignores a handle that has ended or runs on another component.</summary>
    public void Stop(Coroutine? handle)
    {
        if (handle?.Host == parent)
            handle.Stop();
    }

    public void StopAll() => parent.StopAllCoroutines();
}
