using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Starts coroutines that any thread has added, on the main thread in the next frame and in the same order. Coroutines that were added before
/// there is a launcher wait for it.
/// </summary>
public class RoutineLauncher : Component
{
    private static readonly List<(World? World, IEnumerator Routine)> list = [];

    /// <param name="world">Where the coroutine runs; null for the world of the calling thread. A thread that has none must specify it.</param>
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
        // Uses a copy, because the first step of a coroutine may add another one.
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
