using System.Collections;

namespace Tovari.Engine;

/// <summary>Runs the coroutines of a world. In each frame, it continues those whose wait is over.</summary>
internal sealed class CoroutineRunner
{
    private readonly List<Coroutine> running = [];

    public Coroutine Start(Component host, IEnumerator routine)
    {
        var coroutine = new Coroutine(host, routine);
        if (!host.Exists() || !host.SceneObject.ActiveInHierarchy)
        {
            DebugLog.LogEngineWarning($"{host} can't start a coroutine, because it is destroyed or its object is inactive");
            coroutine.Stop();
            return coroutine;
        }
        // Added to the list before its first step, which may stop all coroutines of the host, including this one.
        running.Add(coroutine);
        coroutine.Step();
        return coroutine;
    }

    public void Step()
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            if (!running[i].WaitsForEndOfFrame)
                running[i].Step();
        }
        running.RemoveAll(static c => !c.IsRunning);
    }

    public void StepEndOfFrame()
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            if (running[i].WaitsForEndOfFrame)
                running[i].Step();
        }
    }

    /// <summary>Stops all coroutines of a component, except those that their <c>finally</c> blocks start.</summary>
    public void StopAll(Component host)
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            if (running[i].Host == host)
                running[i].Stop();
        }
    }

    /// <summary>
    /// Stops the coroutines of destroyed components and of components on inactive objects. Checks all coroutines, so call it once per branch, not for
    /// each object.
    /// </summary>
    public void StopCoroutinesOfInactiveHosts()
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var host = running[i].Host;
            if (host.Lifetime == Lifetime.Destroyed || !host.SceneObject.ActiveInHierarchy)
                running[i].Stop();
        }
    }
}
