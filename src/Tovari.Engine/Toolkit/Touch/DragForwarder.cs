namespace Tovari.Engine;

/// <summary>
/// Forwards drags and the wheel to a list that isn't above its object, such as one with its own camera. Without a target, they go to the next
/// component above that accepts them.
/// </summary>
public sealed class DragForwarder : Component
{
    public Scrollable? Target { get; set; }
}
