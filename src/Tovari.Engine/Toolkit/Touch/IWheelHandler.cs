namespace Tovari.Engine;

/// <summary>
/// Receives movements of the mouse wheel. A movement is offered to the components of the object under the mouse, then to those of its parents, until
/// one accepts it.
/// </summary>
public interface IWheelHandler
{
    /// <summary>
    /// Called with the notches, positive away from the user or to the left. Returns false to pass them on to the next component.
    /// </summary>
    bool OnWheel(float notches);
}
