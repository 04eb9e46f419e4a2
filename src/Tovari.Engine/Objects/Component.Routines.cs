using System.Collections;

namespace Tovari.Engine;

public abstract partial class Component
{
    /// <summary>
    /// Runs the routine on this component: its first step inside this call, then one step a frame. It ends when the
    /// object is switched off or destroyed; disabling the component alone doesn't stop it.
    /// </summary>
    public Coroutine StartCoroutine(IEnumerator routine) => World.Coroutines.Start(this, routine);

    public void StopCoroutine(Coroutine? routine) => routine?.Stop();

    public void StopAllCoroutines() => World.Coroutines.StopAll(this);

    /// <summary>Calls a method of this component in so many scaled seconds; cancel it by the method's name.</summary>
    public void Invoke(Action method, float seconds) => Invoke(method.Method.Name, method, seconds);

    public void Invoke(string name, Action action, float seconds) => World.Calls.Add(this, name, action, seconds, 0);

    public void InvokeRepeating(Action method, float seconds, float period)
        => World.Calls.Add(this, method.Method.Name, method, seconds, period);

    public void CancelInvoke(string name) => World.Calls.Cancel(this, name);

    public void CancelInvoke() => World.Calls.CancelAll(this);

    public bool IsInvoking(string name) => World.Calls.IsPending(this, name);
}
