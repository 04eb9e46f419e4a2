using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>A component that stops all its coroutines in <c>OnDestroy</c>. This executes their <c>finally</c> blocks.</summary>
public abstract class CoStopperMonoBehaviour : Component
{
    private readonly RoutineManager coroutineManager;

    protected CoStopperMonoBehaviour() => coroutineManager = new RoutineManager(this);

    public new Coroutine StartCoroutine(IEnumerator task) => coroutineManager.Start(task);

    public new void StopCoroutine(Coroutine? handle) => coroutineManager.Stop(handle);

    public new void StopAllCoroutines() => coroutineManager.StopAll();

    protected override void OnDestroy() => coroutineManager.StopAll();
}
