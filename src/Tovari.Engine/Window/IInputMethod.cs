using SDL;

namespace Tovari.Engine;

/// <summary>An input method: another program that converts keys to text. It can take a while to respond.</summary>
internal interface IInputMethod
{
    /// <summary>Called when the player enters a text field that uses the input method.</summary>
    void EnterField();

    /// <summary>
    /// Called when the player leaves the text field, or the input method responds too late. The input method discards its composition.
    /// </summary>
    void LeaveField();

    /// <summary>Passes a key to the input method. Returns whether it used the key, so that the game must ignore it.</summary>
    Task<bool> ProcessKey(in SDL_KeyboardEvent key);

    /// <summary>Passes new text and changes of the composition to the game.</summary>
    void ApplyChanges(InputDevices devices);
}
