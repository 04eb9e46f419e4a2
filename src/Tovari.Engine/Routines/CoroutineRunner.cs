using System.Collections;

namespace Tovari.Engine;

/// <summary>The routines of a world, stepped in the order in which they were started.</summary>
internal sealed class CoroutineRunner
{
    private readonly List<Coroutine> running = [];

    public Coroutine Start(Component host, IEnumerator routine)
    {
        var coroutine = new Coroutine(host, routine);
        if (!host.Exists() || !host.SceneObject.ActiveInHierarchy)
        {
            DebugLog.Remark($"{host} isn't active and can't start a routine");
            coroutine.Stop();
            return coroutine;
        }
        // In the list before its first step: that step may stop all routines of the host, this one included.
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

    /// <summary>What their clean-up blocks start goes on running.</summary>
    public void StopAll(Component host)
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            if (running[i].Host == host)
                running[i].Stop();
        }
    }

    /// <summary>Ends those whose host was switched off or destroyed: one walk after a whole branch was.</summary>
    public void StopHomeless()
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
