/*
 * Holds calls in a list until the scaled clock reaches their due time. Cancelling only marks a
 * call as over, so actions can cancel during Step, which removes marked calls at its end.
 */
namespace Tovari.Engine;

/// <summary>The delayed calls of components. They also run while the object is inactive, but not after the component is destroyed.</summary>
internal sealed class DelayedCalls(World world)
{
    private sealed record Call(Component Owner, string Name, Action Action, float Period)
    {
        public double DueTime { get; set; }
        public bool IsOver { get; set; }
    }

    private readonly List<Call> calls = [];

    /// <param name="period">Seconds between repetitions; 0 for a single call.</param>
    public void Add(Component owner, string name, Action action, float seconds, float period)
        => calls.Add(new Call(owner, name, action, period) { DueTime = world.Clock.Now + Math.Max(0, seconds) });

    public bool IsPending(Component owner, string name) => calls.Exists(c => !c.IsOver && c.Owner == owner && c.Name == name);

    public void Cancel(Component owner, string name)
    {
        foreach (var call in calls)
            call.IsOver |= call.Owner == owner && call.Name == name;
    }

    public void CancelAll(Component owner)
    {
        foreach (var call in calls)
            call.IsOver |= call.Owner == owner;
    }

    public void Step()
    {
        // Calls that actions add during the loop lie beyond this count and wait for the next Step.
        var count = calls.Count;
        if (count == 0)
            return;
        for (var i = 0; i < count; i++)
            Run(calls[i]);
        calls.RemoveAll(static c => c.IsOver || !c.Owner.Exists());
    }

    private void Run(Call call)
    {
        while (!call.IsOver && call.Owner.Exists() && call.DueTime <= world.Clock.Now + 1e-6)
        {
            // Set before the action runs, so IsPending is already false inside a single call's
            // action.
            call.IsOver = call.Period <= 0;
            // Counts from the due time, not from now: due at 1, period 0.5, now 2.1 runs three
            // times.
            call.DueTime += call.Period;
            Guard.Run(call.Action);
        }
    }
}
