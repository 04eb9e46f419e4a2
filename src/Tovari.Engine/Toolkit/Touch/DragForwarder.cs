namespace Tovari.Engine;

/// <summary>
/// Hands drags and the wheel to a list that its object doesn't lie in, such as one with its own camera. Without a target
/// the next taker above gets them.
/// </summary>
public sealed class DragForwarder : Component
{
    public Scrollable? Target { get; set; }
}
