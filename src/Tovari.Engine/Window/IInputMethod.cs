using SDL;

namespace Tovari.Engine;

/// <summary>Makes words of keys, beside the game and in its own time.</summary>
internal interface IInputMethod
{
    /// <summary>The player begins to write.</summary>
    void Enter();

    /// <summary>The player goes elsewhere. What is still being made of the last keys is nobody's.</summary>
    void Leave();

    /// <summary>True if it keeps the key for itself.</summary>
    Task<bool> Take(in SDL_KeyboardEvent key);

    /// <summary>Hands over what it wrote and what it is making.</summary>
    void Deliver(InputDevices devices);
}
