namespace Tovari.Engine;

/// <summary>Moves with the mouse wheel. A turn goes to the nearest taker at or above the object under the mouse.</summary>
public interface IWheelTaker
{
    /// <summary>Positive notches turn away from the user. False leaves them to the next taker above.</summary>
    bool OnWheel(float notches);
}
