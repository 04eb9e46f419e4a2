namespace Tovari.Engine;

/// <summary>Which keys are held, and which were pressed since the last frame, by the player or by the system's key repetition.</summary>
internal sealed class KeyStates
{
    private const int KeyCount = (int)Key.Alt + 1;

    private readonly bool[] down = new bool[KeyCount];
    private bool[] striking = new bool[KeyCount];
    private bool[] struck = new bool[KeyCount];
    private bool[] joining = new bool[KeyCount];
    private bool[] joined = new bool[KeyCount];

    /// <summary>
    /// Returns whether the key is held. A key that was pressed and released within one frame still counts as held in it, and so does a
    /// modifier that was released right after another key was pressed with it.
    /// </summary>
    public bool IsHeld(Key key) => down[(int)key] || struck[(int)key] || joined[(int)key];

    public bool IsDown(Key key) => down[(int)key];

    public bool IsStruck(Key key) => struck[(int)key];

    public void Press(Key key)
    {
        down[(int)key] = striking[(int)key] = true;
        for (var modifier = Key.Shift; modifier <= Key.Alt; modifier++)
            joining[(int)modifier] |= down[(int)modifier];
    }

    public void Release(Key key) => down[(int)key] = false;

    public void NextFrame()
    {
        (striking, struck) = (struck, striking);
        (joining, joined) = (joined, joining);
        Array.Clear(striking);
        Array.Clear(joining);
    }
}
