namespace Tovari;

/// <summary>
/// Calls every registered component once a frame. The registry is shared by the whole process, so there must be one
/// manager in the scene: a second would update everything twice.
/// </summary>
public class MonoBehaviourManager : Component
{
    private static readonly LinkedList<UpdatableMonoBehaviour> toUpdate = new();

    public static LinkedListNode<UpdatableMonoBehaviour> Add(UpdatableMonoBehaviour component) => toUpdate.AddLast(component);

    public static void Remove(LinkedListNode<UpdatableMonoBehaviour> node) => toUpdate.Remove(node);

    protected override void OnUpdate()
    {
        var node = toUpdate.First;
        while (node != null)
        {
            // One that fails every frame must not silence all that come after it.
            Guard.Run(node.Value, static c => c.FastUpdate());
            // Read after the call: who joined in it is met in this pass, who left in it ends the pass.
            node = node.Next;
        }
    }
}
