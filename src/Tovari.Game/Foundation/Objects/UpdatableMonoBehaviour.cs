using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Base of components with work in every frame. One <see cref="MonoBehaviourManager"/> calls them all, in the order in
/// which they were started or last enabled. Who overrides a hook calls the base.
/// </summary>
public abstract class UpdatableMonoBehaviour : Component
{
    private LinkedListNode<UpdatableMonoBehaviour>? myNode;
    private bool started;

    /// <summary>False keeps a kind of component out of the registry for good.</summary>
    protected virtual bool useFastUpdate => true;

    public abstract void FastUpdate();

    protected override void OnStart()
    {
        AddUpdatableMonoBehaviour();
        started = true;
    }

    protected override void OnDestroy() => RemoveUpdatableMonoBehaviour();

    protected override void OnEnable()
    {
        if (started)
            AddUpdatableMonoBehaviour();
    }

    protected override void OnDisable() => RemoveUpdatableMonoBehaviour();

    protected void AddUpdatableMonoBehaviour()
    {
        if (useFastUpdate && myNode == null)
            myNode = MonoBehaviourManager.Add(this);
    }

    protected void RemoveUpdatableMonoBehaviour()
    {
        if (myNode == null)
            return;
        MonoBehaviourManager.Remove(myNode);
        myNode = null;
    }
}
