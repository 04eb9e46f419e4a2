using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Calls every registered component once a frame. There must be one manager in the scene: a second would update
/// everything twice.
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
            // One that fails every frame must not silence all that come after it.
            Guard.Run(node.Value, static c => c.FastUpdate());
            // Read after the call: who joined in it is met in this pass, who left in it ends the pass.
            node = node.Next;
        }
    }

    private class Registry : LinkedList<UpdatableMonoBehaviour>;
}
