using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A finger or mouse button between its raw state and what a frame reads. A press shorter than a frame still begins
/// in one frame and ends in the next, and each where it happened, however far the hand came by the time of a long frame.
/// </summary>
internal sealed class Pointer
{
    private Contact shown = new();
    private Contact latest = new() { End = TouchPhase.Ended };

    /// <summary>No frame knows the latest press yet.</summary>
    private bool isWaiting;

    /// <summary>Whether the frame knows it: from the frame in which it began to the one in which it ended.</summary>
    public bool IsActive { get; private set; }

    public TouchPhase Phase { get; private set; } = TouchPhase.Ended;

    public Vector2 Position { get; private set; }

    public Vector2 Delta { get; private set; }

    public bool IsHeld => IsActive && Phase is not (TouchPhase.Ended or TouchPhase.Canceled);

    /// <summary>Also when it was pressed and no frame knows of it yet.</summary>
    public bool IsBusy => IsActive || isWaiting;

    /// <summary>Of several presses between two frames only the last counts: what the others meant may have gone by the time of their turn.</summary>
    public void Press(Vector2 position)
    {
        Lift();
        (latest, isWaiting) = (new Contact { Start = position, Place = position }, true);
    }

    public void Move(Vector2 position)
    {
        if (latest.End == null)
            latest.Place = position;
    }

    public void Lift() => latest.End ??= TouchPhase.Ended;

    /// <summary>Ends where it began, so that whatever was pulled along lies where it came from and is used nowhere.</summary>
    public void Cancel()
    {
        if (latest.End == null)
            (latest.Place, latest.End) = (latest.Start, TouchPhase.Canceled);
    }

    /// <param name="mayBegin">Else a press waits for a later frame.</param>
    public void NextFrame(bool mayBegin = true)
    {
        if (!IsHeld)
        {
            IsActive = isWaiting && mayBegin;
            if (!IsActive)
                return;
            (shown, isWaiting) = (latest, false);
            (Phase, Position, Delta) = (TouchPhase.Began, shown.Start, default);
            return;
        }
        (Position, Delta) = (shown.Place, shown.Place - Position);
        Phase = shown.End ?? (Delta == default ? TouchPhase.Stationary : TouchPhase.Moved);
    }

    /// <summary>From a press to its end.</summary>
    private sealed class Contact
    {
        public Vector2 Start { get; init; }

        public Vector2 Place { get; set; }

        /// <summary>Null as long as it lasts.</summary>
        public TouchPhase? End { get; set; }
    }
}
