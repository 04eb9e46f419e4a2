using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Starts and stops the coroutines of one component.</summary>
public class RoutineManager(Component parent)
{
    public Coroutine Start(IEnumerator routine) => parent.StartCoroutine(routine);

    /// <summary>Ignores a coroutine that has ended or belongs to another component.</summary>
    public void Stop(Coroutine? handle)
    {
        if (handle?.Host == parent)
            handle.Stop();
    }

    public void StopAll() => parent.StopAllCoroutines();
}
