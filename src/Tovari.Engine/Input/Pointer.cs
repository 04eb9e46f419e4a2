using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A finger or mouse button between its raw state and what a frame reads. A press shorter than a frame still begins
/// in one frame and ends in the next.
/// </summary>
internal sealed class Pointer
{
    private bool down;
    private bool pressed;
    private bool canceled;
    private Vector2 wanted;

    /// <summary>Whether the frame knows it: from the frame in which it began to the one in which it ended.</summary>
    public bool IsActive { get; private set; }

    public TouchPhase Phase { get; private set; } = TouchPhase.Ended;

    public Vector2 Position { get; private set; }

    public Vector2 Delta { get; private set; }

    public bool IsHeld => IsActive && Phase is not (TouchPhase.Ended or TouchPhase.Canceled);

    public void Press(Vector2 position)
    {
        (down, pressed, canceled) = (true, true, false);
        wanted = position;
    }

    public void Move(Vector2 position) => wanted = position;

    public void Lift() => down = false;

    public void Cancel() => (down, canceled) = (false, true);

    public void NextFrame()
    {
        if (!IsHeld)
        {
            IsActive = pressed;
            if (!pressed)
                return;
            Phase = TouchPhase.Began;
            (Position, Delta, pressed) = (wanted, default, false);
            return;
        }
        (Position, Delta) = (wanted, wanted - Position);
        // Pressed again since the last frame: the first press must be seen to end.
        if (!down || pressed)
            Phase = canceled ? TouchPhase.Canceled : TouchPhase.Ended;
        else
            Phase = Delta == default ? TouchPhase.Stationary : TouchPhase.Moved;
    }
}
