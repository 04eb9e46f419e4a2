using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Converts the events of a finger or mouse button to one state per frame. A press shorter than a frame still begins in one frame and
/// ends in the next, each at the position where it happened, even if the pointer has moved on since.
/// </summary>
internal sealed class Pointer
{
    private Contact current = new();

    /// <summary>The press that began last. Until a frame reports it, <see cref="current"/> is an earlier press.</summary>
    private Contact latestContact = new() { End = TouchPhase.Ended };

    /// <summary>Whether the latest press hasn't begun in any frame yet.</summary>
    private bool isWaiting;

    /// <summary>Whether there is a press in this frame, including the frames in which it begins and ends.</summary>
    public bool IsActive { get; private set; }

    public TouchPhase Phase { get; private set; } = TouchPhase.Ended;

    public Vector2 Position { get; private set; }

    public Vector2 Delta { get; private set; }

    public bool IsHeld => IsActive && Phase is not (TouchPhase.Ended or TouchPhase.Canceled);

    /// <summary>Whether there is a press in this frame or one that hasn't begun yet.</summary>
    public bool IsBusy => IsActive || isWaiting;

    /// <summary>
    /// Begins a press. Of several presses that no frame has reported yet, only the last one counts: if they were reported one after the other, they
    /// might hit the wrong targets.
    /// </summary>
    public void Press(Vector2 position)
    {
        Lift();
        (latestContact, isWaiting) = (new Contact { Start = position, Position = position }, true);
    }

    public void Move(Vector2 position)
    {
        if (latestContact.End == null)
            latestContact.Position = position;
    }

    public void Lift() => latestContact.End ??= TouchPhase.Ended;

    /// <summary>Ends the press at its start position, so that a dragged object returns there and isn't dropped on anything.</summary>
    public void Cancel()
    {
        if (latestContact.End == null)
            (latestContact.Position, latestContact.End) = (latestContact.Start, TouchPhase.Canceled);
    }

    /// <param name="mayBegin">Whether a new press may begin; otherwise it waits for a later frame.</param>
    public void AdvanceFrame(bool mayBegin = true)
    {
        if (!IsHeld)
        {
            IsActive = isWaiting && mayBegin;
            if (!IsActive)
                return;
            (current, isWaiting) = (latestContact, false);
            (Phase, Position, Delta) = (TouchPhase.Began, current.Start, default);
            return;
        }
        (Position, Delta) = (current.Position, current.Position - Position);
        Phase = current.End ?? (Delta == default ? TouchPhase.Stationary : TouchPhase.Moved);
    }

    /// <summary>One press, from its beginning to its end.</summary>
    private sealed class Contact
    {
        public Vector2 Start { get; init; }

        public Vector2 Position { get; set; }

        /// <summary>Null while the press lasts.</summary>
        public TouchPhase? End { get; set; }
    }
}
