using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A finger or mouse button between its raw state and what a frame reads. A press shorter than a frame still begins
/// in one frame and ends in the next, and each where it happened, however far the hand came by the time of a long frame.
/// </summary>
internal sealed class Pointer
{
    private bool down;
    private bool pressed;
    private bool canceled;
    private Vector2 start;
    private Vector2 latest;
    private Vector2 end;

    /// <summary>Whether the frame knows it: from the frame in which it began to the one in which it ended.</summary>
    public bool IsActive { get; private set; }

    public TouchPhase Phase { get; private set; } = TouchPhase.Ended;

    public Vector2 Position { get; private set; }

    public Vector2 Delta { get; private set; }

    public bool IsHeld => IsActive && Phase is not (TouchPhase.Ended or TouchPhase.Canceled);

    /// <summary>Also when it was pressed and no frame knows of it yet.</summary>
    public bool IsBusy => IsActive || pressed;

    public void Press(Vector2 position)
    {
        if (down)
            Lift();
        (down, pressed, canceled) = (true, true, false);
        start = latest = position;
    }

    public void Move(Vector2 position) => latest = position;

    public void Lift()
    {
        if (down)
            (down, end) = (false, latest);
    }

    /// <summary>Ends where it began, so that whatever was pulled along lies where it came from and is used nowhere.</summary>
    public void Cancel()
    {
        if (!down)
            return;
        (canceled, latest) = (true, start);
        Lift();
    }

    /// <param name="mayBegin">Else a press waits for a later frame.</param>
    public void NextFrame(bool mayBegin = true)
    {
        if (!IsHeld)
        {
            IsActive = pressed && mayBegin;
            if (!IsActive)
                return;
            Phase = TouchPhase.Began;
            (Position, Delta, pressed) = (start, default, false);
            return;
        }
        // Pressed again since the last frame: the first press must be seen to end.
        var isOver = !down || pressed;
        var next = isOver ? end : latest;
        (Position, Delta) = (next, next - Position);
        if (isOver)
            Phase = canceled ? TouchPhase.Canceled : TouchPhase.Ended;
        else
            Phase = Delta == default ? TouchPhase.Stationary : TouchPhase.Moved;
    }
}
