using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Updates the registered components once per frame. The scene must have exactly one manager: a second one would update everything twice.
/// </summary>
public class MonoBehaviourManager : Component
{
    private static Registry ToUpdate => World.Current.State<Registry>();

    public static LinkedListNode<UpdatableMonoBehaviour> Add(UpdatableMonoBehaviour component) => ToUpdate.AddLast(component);

    public static void Remove(LinkedListNode<UpdatableMonoBehaviour> node) => node.List?.Remove(node);

    protected override void OnUpdate()
    {
        var node = ToUpdate.First;
        while (node != null)
        {
            // Catches exceptions, because a failing component must not prevent the update of the remaining ones.
            Guard.Run(node.Value, static c => c.FastUpdate());
            // The next component is read after the call, so that components added during the call are updated in this frame, too. If the call has
            // removed its own component, the loop ends and the remaining components aren't updated in this frame.
            node = node.Next;
        }
    }

    private class Registry : LinkedList<UpdatableMonoBehaviour>;
}
