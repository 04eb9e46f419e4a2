using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>A component whose routines all stop, with their clean-up, when it is destroyed.</summary>
public abstract class CoStopperMonoBehaviour : Component
{
    private readonly RoutineManager coroutineManager;

    protected CoStopperMonoBehaviour() => coroutineManager = new RoutineManager(this);

    public new Coroutine StartCoroutine(IEnumerator task) => coroutineManager.Start(task);

    public new void StopCoroutine(Coroutine? handle) => coroutineManager.Stop(handle);

    public new void StopAllCoroutines() => coroutineManager.StopAll();

    protected override void OnDestroy() => coroutineManager.StopAll();
}
