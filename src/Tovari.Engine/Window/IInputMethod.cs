using SDL;

namespace Tovari.Engine;

/// <summary>An input method: another program that converts keys to text. It can take a while to respond.</summary>
internal interface IInputMethod
{
    /// <summary>Starts text input with the input method.</summary>
    void EnterField();

    /// <summary>Ends text input with the input method, which discards its composition.</summary>
    void LeaveField();

    /// <summary>Passes a pressed or released key to the input method. Returns whether the input method used it.</summary>
    Task<bool> ProcessKey(in SDL_KeyboardEvent key);

    /// <summary>Passes new text and changes of the composition to the game.</summary>
    void ApplyChanges(InputDevices devices);
}
