using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Starts coroutines that any thread has added. They start on the main thread when the launcher is updated next, in the order in which they were
/// added. If no launcher exists yet, the coroutines wait until there is one.
/// </summary>
public class RoutineLauncher : Component
{
    /// <summary>Coroutines that haven't started yet, each with the world that must run it; null for any world.</summary>
    private static readonly List<(World? World, IEnumerator Routine)> waitingRoutines = [];

    /// <param name="world">The world that runs the coroutine; null for the world of the calling thread. If that thread has none, the first
    /// world whose launcher is updated runs it.</param>
    public static void AddRoutine(IEnumerator routine, World? world = null)
    {
        lock (waitingRoutines)
            waitingRoutines.Add((world ?? (World.HasCurrent ? World.Current : null), routine));
    }

    protected override void OnUpdate()
    {
        List<(World? World, IEnumerator Routine)> due;
        lock (waitingRoutines)
        {
            if (waitingRoutines.Count == 0)
                return;
            due = waitingRoutines.FindAll(BelongsToThisWorld);
            waitingRoutines.RemoveAll(BelongsToThisWorld);
        }
        // A copy of the list, because the first step of a coroutine may add another one.
        foreach (var (_, routine) in due)
            StartCoroutine(routine);
    }

    private bool BelongsToThisWorld((World? World, IEnumerator Routine) entry) => entry.World == null || entry.World == World;
}

public static class RoutineUtils
{
    /// <inheritdoc cref="RoutineLauncher.AddRoutine"/>
    public static void LaunchRoutine(this IEnumerator routine, World? world = null) => RoutineLauncher.AddRoutine(routine, world);
}
