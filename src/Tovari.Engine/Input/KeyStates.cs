namespace Tovari.Engine;

/// <summary>Which keys are held, and which were pressed since the last frame, by the player or by the system's key repetition.</summary>
internal sealed class KeyStates
{
    private const int KeyCount = (int)Key.Alt + 1;

    private readonly bool[] isDown = new bool[KeyCount];
    private bool[] nextPressed = new bool[KeyCount];
    private bool[] pressed = new bool[KeyCount];

    /// <summary>Modifiers that were held when a key was pressed. The next frame moves them to <see cref="usedModifiers"/>.</summary>
    private bool[] nextUsedModifiers = new bool[KeyCount];
    private bool[] usedModifiers = new bool[KeyCount];

    /// <summary>
    /// Returns whether the key is held. Keys that were pressed since the last frame count as held even if they are already released, and so do
    /// modifiers that were held during one of these presses.
    /// </summary>
    public bool IsHeld(Key key) => isDown[(int)key] || pressed[(int)key] || usedModifiers[(int)key];

    /// <summary>Returns whether the key is down at this moment. Unlike <see cref="IsHeld"/>, excludes keys that have already been released.</summary>
    public bool IsDownNow(Key key) => isDown[(int)key];

    public bool WasPressed(Key key) => pressed[(int)key];

    public void Press(Key key)
    {
        isDown[(int)key] = nextPressed[(int)key] = true;
        for (var modifier = Key.Shift; modifier <= Key.Alt; modifier++)
            nextUsedModifiers[(int)modifier] |= isDown[(int)modifier];
    }

    public void Release(Key key) => isDown[(int)key] = false;

    public void AdvanceFrame()
    {
        (nextPressed, pressed) = (pressed, nextPressed);
        (nextUsedModifiers, usedModifiers) = (usedModifiers, nextUsedModifiers);
        Array.Clear(nextPressed);
        Array.Clear(nextUsedModifiers);
    }
}
