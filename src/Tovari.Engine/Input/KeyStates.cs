namespace Tovari.Engine;

/// <summary>Which keys are held, and which were struck since the last frame, by hand or by the system's repetition.</summary>
internal sealed class KeyStates
{
    private const int KeyCount = (int)Key.Alt + 1;

    private readonly bool[] down = new bool[KeyCount];
    private bool[] striking = new bool[KeyCount];
    private bool[] struck = new bool[KeyCount];
    private bool[] joining = new bool[KeyCount];
    private bool[] joined = new bool[KeyCount];

    /// <summary>
    /// A key struck for less than a frame counts as held in that frame, and so does a modifier that was let go right after
    /// another key was struck with it.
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
