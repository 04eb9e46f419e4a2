using System.Collections;

namespace Tovari;

/// <summary>The routines started through one component, each of which can be stopped with its clean-up.</summary>
public class RoutineManager(Component parent)
{
    private readonly Dictionary<Coroutine, IEnumerator> running = [];

    public Coroutine Start(IEnumerator routine)
    {
        var handle = parent.StartCoroutine(Run(routine));
        if (handle.IsRunning)
            running[handle] = routine;
        return handle;

        IEnumerator Run(IEnumerator task)
        {
            try
            {
                yield return task;
            }
            finally
            {
                Forget(task);
            }
        }
    }

    /// <summary>Ignores a handle that has ended or was never started here.</summary>
    public void Stop(Coroutine? handle)
    {
        if (handle != null && running.Remove(handle))
            handle.Stop();
    }

    /// <summary>Also stops the routines that were started on the component itself.</summary>
    public void StopAll()
    {
        running.Clear();
        parent.StopAllCoroutines();
    }

    private void Forget(IEnumerator task)
    {
        foreach (var (handle, routine) in running)
        {
            if (routine == task)
            {
                running.Remove(handle);
                return;
            }
        }
    }
}
