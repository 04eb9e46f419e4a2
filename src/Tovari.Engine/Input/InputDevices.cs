using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Mouse, touches and keyboard of one world. The window and tests report input here. Game code reads it from <see cref="Input"/>.
/// </summary>
public sealed class InputDevices : WorldModule
{
    /// <summary>Largest number of fingers, and also of mouse buttons, because <see cref="GetTouch"/> uses the same ids for both.</summary>
    public const int MaxTouches = 7;

    private readonly Pointer[] fingers = [.. Enumerable.Range(0, MaxTouches).Select(_ => new Pointer())];
    private readonly Pointer[] buttons = [.. Enumerable.Range(0, MaxTouches).Select(_ => new Pointer())];
    private readonly List<Touch> touches = [];
    private readonly KeyStates keys = new();
    private List<KeyboardInput> nextKeyboardInputs = [];
    private List<KeyboardInput> keyboardInputs = [];
    private Vector2 latestMousePosition;
    private Vector2 pendingScroll;

    internal IReadOnlyList<Touch> Touches => touches;

    internal MousePinch Pinch { get; } = new();

    /// <summary>Returns whether the user interface covers this pixel, so that the mouse can't zoom the field there.</summary>
    internal Predicate<Vector2> IsCoveredByUI { get; set; } = static _ => false;

    /// <summary>The position of the mouse. In frames in which the left button is pressed or released, the position at that moment.</summary>
    internal Vector2 MousePosition { get; private set; }

    internal float ScrolledNotches { get; private set; }

    internal IReadOnlyList<KeyboardInput> KeyboardInputs => keyboardInputs;

    internal KeyStates Keys => keys;

    /// <summary>The clipboard. A window replaces it with that of the system.</summary>
    internal IClipboard Clipboard { get; set; } = new PrivateClipboard();

    /// <summary>Positions are pixels from the bottom left of the screen.</summary>
    public void MoveMouse(Vector2 position)
    {
        latestMousePosition = position;
        foreach (var button in buttons)
            button.Move(position);
        if (Pinch.IsDragging)
            Pinch.Drag(position);
    }

    /// <summary>0 is the left button, 1 the right one, 2 the wheel.</summary>
    public void PressButton(int button)
    {
        // With Control held, dragging zooms the field.
        if (button == 0 && keys.IsHeld(Key.Control) && !Pinch.IsActive && !IsCoveredByUI(latestMousePosition))
            Pinch.StartDrag(latestMousePosition, new Vector2(Screen.Width, Screen.Height) / 2);
        else
            buttons[button].Press(latestMousePosition);
    }

    public void ReleaseButton(int button)
    {
        if (button == 0 && Pinch.IsDragging)
            Pinch.EndDrag();
        buttons[button].Lift();
    }

    /// <summary>Ends a press without a click, for example because the window has lost the focus.</summary>
    public void CancelButton(int button)
    {
        buttons[button].Cancel();
        // Also ends a zoom by dragging.
        ReleaseButton(button);
    }

    /// <summary>Turns the mouse wheel. Positive notches turn away from the user and zoom in.</summary>
    /// <param name="notchesRight">Notches to the right, by a wheel that tilts or by a touchpad. They scroll towards the end of a list.</param>
    public void Scroll(float notches, float notchesRight = 0)
    {
        pendingScroll += new Vector2(notchesRight, notches);
        if (!IsCoveredByUI(latestMousePosition))
            Pinch.Scroll(notches);
    }

    public void PressFinger(int id, Vector2 position) => fingers[id].Press(position);

    public void MoveFinger(int id, Vector2 position) => fingers[id].Move(position);

    public void LiftFinger(int id) => fingers[id].Lift();

    /// <summary>Ends a touch that the system has canceled.</summary>
    public void CancelFinger(int id) => fingers[id].Cancel();

    /// <summary>Cancels all touches and the press of the left button.</summary>
    /// <returns>Whether there was a touch or a press of the left button, even if it ended in this frame.</returns>
    public bool CancelTouches()
    {
        // IsBusy is also true for a press that no frame has reported yet.
        if (!buttons[0].IsBusy && !Array.Exists(fingers, static finger => finger.IsBusy))
            return false;
        CancelButton(0);
        Array.ForEach(fingers, static finger => finger.Cancel());
        return true;
    }

    public void PressKey(Key key)
    {
        keys.Press(key);
        nextKeyboardInputs.Add(new KeyboardInput("", key, keys.IsDownNow(Key.Control), keys.IsDownNow(Key.Shift)));
    }

    public void ReleaseKey(Key key) => keys.Release(key);

    public void Type(string text)
    {
        if (text.Length > 0)
            nextKeyboardInputs.Add(new KeyboardInput(text));
    }

    /// <summary>The text that the input method is still composing; empty when it is committed or discarded.</summary>
    public string Composition
    {
        get;
        set => (field, ActiveCompositionRange) = (value, (0, value.Length));
    } = "";

    /// <summary>The part of <see cref="Composition"/> to highlight, for example the clause to convert.</summary>
    internal (int Start, int End) ActiveCompositionRange { get; private set; }

    /// <summary>Enters the composition as it is, because the input method won't commit it any more.</summary>
    public void CommitComposition()
    {
        Type(Composition);
        Composition = "";
    }

    /// <summary>Whether a text field has inserted the unfinished composition itself, so that the input method must discard it.</summary>
    internal bool MustDiscardComposition { get; set; }

    /// <param name="start">Start of the clause to convert, in Unicode characters. If the length is 0, the position of the caret.</param>
    public void UpdateComposition(string text, int start, int length)
    {
        Composition = text;
        // A caret at position 0 is ignored, because some input methods always report this position.
        if (length > 0)
            ActiveCompositionRange = (CountUtf16Units(start), CountUtf16Units(start + length));
        else if (start > 0)
            ActiveCompositionRange = (0, CountUtf16Units(start));

        int CountUtf16Units(int characters) => text.EnumerateRunes().Take(characters).Sum(static it => it.Utf16SequenceLength);
    }

    protected internal override void Attach() => World.AddToStage(FrameStage.Input, AdvanceFrame);

    /// <inheritdoc cref="Input.GetTouch"/>
    internal Touch GetTouch(int id)
    {
        foreach (var touch in touches)
        {
            if (touch.Id == id)
                return touch;
        }
        var button = buttons[id];
        // While the left button is down, the other buttons report the same position as the left one, because there is only one mouse.
        var position = button.IsActive && !buttons[0].IsActive ? button.Position : MousePosition;
        if (!button.IsHeld)
            return new Touch(id, position, button is { IsActive: true, Phase: TouchPhase.Canceled } ? TouchPhase.Canceled : TouchPhase.Ended);
        return new Touch(id, position, button.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved, button.Delta);
    }

    internal Pointer Button(int button) => buttons[button];

    private void AdvanceFrame()
    {
        // Only the larger movement counts, horizontal or vertical, because hardly any swipe on a touchpad is perfectly straight.
        ScrolledNotches = MathF.Abs(pendingScroll.X) > MathF.Abs(pendingScroll.Y) ? -pendingScroll.X : pendingScroll.Y;
        pendingScroll = default;
        var isBusy = false;
        // New presses wait until the simulated fingers of the wheel have lifted, because the field ignores the mouse buttons until then.
        var mayBegin = Pinch.Touches.Count == 0 || Pinch.IsDragging;
        foreach (var button in buttons)
        {
            button.AdvanceFrame(mayBegin);
            isBusy |= button.IsBusy;
        }
        MousePosition = buttons[0].IsActive ? buttons[0].Position : latestMousePosition;
        touches.Clear();
        for (var id = 0; id < fingers.Length; id++)
        {
            var finger = fingers[id];
            finger.AdvanceFrame(mayBegin);
            isBusy |= finger.IsBusy;
            if (finger.IsActive)
                touches.Add(new Touch(id, finger.Position, finger.Phase, finger.Delta));
        }
        Pinch.AdvanceFrame(latestMousePosition, isFree: !isBusy);
        keys.AdvanceFrame();
        (nextKeyboardInputs, keyboardInputs) = (keyboardInputs, nextKeyboardInputs);
        nextKeyboardInputs.Clear();
    }
}
