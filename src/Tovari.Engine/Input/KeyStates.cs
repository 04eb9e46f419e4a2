namespace Tovari.Engine;

/// <summary>Which keys are held, and which were struck since the last frame, by hand or by the system's repetition.</summary>
internal sealed class KeyStates
{
    private const int KeyCount = (int)Key.Alt + 1;

    private readonly bool[] down = new bool[KeyCount];
    private bool[] striking = new bool[KeyCount];
    private bool[] struck = new bool[KeyCount];

    /// <summary>A key struck for less than a frame counts as held in that frame.</summary>
    public bool IsHeld(Key key) => down[(int)key] || struck[(int)key];

    public bool IsStruck(Key key) => struck[(int)key];

    public void Press(Key key) => down[(int)key] = striking[(int)key] = true;

    public void Release(Key key) => down[(int)key] = false;

    public void NextFrame()
    {
        (striking, struck) = (struck, striking);
        Array.Clear(striking);
    }
}
