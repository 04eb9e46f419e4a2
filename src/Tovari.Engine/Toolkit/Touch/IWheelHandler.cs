namespace Tovari.Engine;

/// <summary>Receives the mouse wheel. Its movement goes to the nearest component of this kind on or above the object under the mouse.</summary>
public interface IWheelHandler
{
    /// <summary>
    /// Called with the notches, positive away from the user or to the left. Returns false to pass them on to the next component above.
    /// </summary>
    bool OnWheel(float notches);
}
