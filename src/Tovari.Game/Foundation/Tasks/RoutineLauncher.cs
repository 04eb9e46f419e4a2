using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Starts routines on the main thread that any thread has asked for, in that order, in the next frame. What is asked for before
/// there is a launcher waits for it.
/// </summary>
public class RoutineLauncher : Component
{
    private static readonly List<(World? World, IEnumerator Routine)> list = [];

    /// <param name="world">Where it runs; a thread that has no world must say so itself.</param>
    public static void AddRoutine(IEnumerator routine, World? world = null)
    {
        lock (list)
            list.Add((world ?? (World.HasCurrent ? World.Current : null), routine));
    }

    protected override void OnUpdate()
    {
        List<(World? World, IEnumerator Routine)> due;
        lock (list)
        {
            if (list.Count == 0)
                return;
            due = list.FindAll(IsMine);
            list.RemoveAll(IsMine);
        }
        // A routine may ask for the next one in its first step.
        foreach (var (_, routine) in due)
            StartCoroutine(routine);
    }

    private bool IsMine((World? World, IEnumerator Routine) entry) => entry.World == null || entry.World == World;
}

public static class RoutineUtils
{
    /// <inheritdoc cref="RoutineLauncher.AddRoutine"/>
    public static void LaunchRoutine(this IEnumerator routine, World? world = null) => RoutineLauncher.AddRoutine(routine, world);
}
