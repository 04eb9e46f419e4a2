using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Base class of components that a <see cref="MonoBehaviourManager"/> updates in every frame while they are enabled on an active object. The manager
/// calls <see cref="FastUpdate"/> in the order in which the components were started or last enabled. Overrides of OnStart, OnEnable, OnDisable and
/// OnDestroy must call the base method.
/// </summary>
public abstract class UpdatableMonoBehaviour : Component
{
    private LinkedListNode<UpdatableMonoBehaviour>? myNode;
    private bool started;

    /// <summary>False for classes whose components are never updated.</summary>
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
        // The first time, OnStart adds the component.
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
