using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Mouse, fingers and keys of one world. The window reports them here, and so may tests or anyone who plays by script;
/// what was reported counts from the next frame on. Reading goes through <see cref="Input"/>.
/// </summary>
public sealed class InputDevices : WorldModule
{
    public const int MostTouches = 7;

    private readonly Pointer[] fingers = [.. Enumerable.Range(0, MostTouches).Select(_ => new Pointer())];
    private readonly Pointer[] buttons = [.. Enumerable.Range(0, MostTouches).Select(_ => new Pointer())];
    private readonly List<Touch> touches = [];
    private readonly KeyStates keys = new();
    private List<Stroke> coming = [];
    private List<Stroke> strokes = [];
    private Vector2 mouse;
    private Vector2 scrolling;

    internal IReadOnlyList<Touch> Touches => touches;

    internal MousePinch Pinch { get; } = new();

    /// <summary>Whether the interface takes what happens at that pixel; the field gets nothing of it then.</summary>
    internal Predicate<Vector2> IsCovered { get; set; } = static _ => false;

    /// <summary>In the frames in which its left button goes down and up, where that happened.</summary>
    internal Vector2 MousePosition { get; private set; }

    internal float Scrolled { get; private set; }

    internal IReadOnlyList<Stroke> Strokes => strokes;

    internal KeyStates Keys => keys;

    /// <summary>The text that programs exchange; a window puts the system's own in its place.</summary>
    internal IClipboard Clipboard { get; set; } = new PrivateClipboard();

    /// <summary>Positions are pixels from the bottom left of the screen.</summary>
    public void MoveMouse(Vector2 position)
    {
        mouse = position;
        foreach (var button in buttons)
            button.Move(position);
        if (Pinch.IsDragging)
            Pinch.Drag(position);
    }

    /// <summary>0 is the left button, 1 the right one, 2 the wheel.</summary>
    public void PressButton(int button)
    {
        if (button == 0 && keys.IsHeld(Key.Control) && !Pinch.IsActive && !IsCovered(mouse))
            Pinch.StartDrag(mouse, new Vector2(Screen.Width, Screen.Height) / 2);
        else
            buttons[button].Press(mouse);
    }

    public void ReleaseButton(int button)
    {
        if (button == 0 && Pinch.IsDragging)
            Pinch.EndDrag();
        buttons[button].Lift();
    }

    /// <summary>The player went elsewhere with the button held: that is no click.</summary>
    public void CancelButton(int button)
    {
        buttons[button].Cancel();
        ReleaseButton(button);
    }

    /// <summary>Notches of the wheel; positive ones turn away from the user and zoom in.</summary>
    /// <param name="aside">Those to the right, of a wheel that tilts or of two fingers on a touchpad: they lead to the end of a list.</param>
    public void Scroll(float notches, float aside = 0)
    {
        scrolling += new Vector2(aside, notches);
        if (!IsCovered(mouse))
            Pinch.Scroll(notches);
    }

    public void PressFinger(int id, Vector2 position) => fingers[id].Press(position);

    public void MoveFinger(int id, Vector2 position) => fingers[id].Move(position);

    public void LiftFinger(int id) => fingers[id].Lift();

    /// <summary>The system took the finger away from the program.</summary>
    public void CancelFinger(int id) => fingers[id].Cancel();

    /// <summary>Calls off what fingers and the left button do.</summary>
    /// <returns>False when none is down, nor was until this frame.</returns>
    public bool CancelTouches()
    {
        // A press may still wait for the wheel's fingers to lift.
        if (!buttons[0].IsBusy && !Array.Exists(fingers, static finger => finger.IsBusy))
            return false;
        CancelButton(0);
        Array.ForEach(fingers, static finger => finger.Cancel());
        return true;
    }

    public void PressKey(Key key)
    {
        keys.Press(key);
        coming.Add(new Stroke("", key, keys.IsDown(Key.Control), keys.IsDown(Key.Shift)));
    }

    public void ReleaseKey(Key key) => keys.Release(key);

    public void Type(string text)
    {
        if (text.Length > 0)
            coming.Add(new Stroke(text));
    }

    /// <summary>What the input method is still making of the last keys; empty once it is written or given up.</summary>
    public string Composition
    {
        get;
        set => (field, ComposedPart) = (value, (0, value.Length));
    } = "";

    /// <summary>Where the next key works in it: a clause to convert, or else what lies before the caret.</summary>
    internal (int Start, int End) ComposedPart { get; private set; }

    /// <summary>For a word that the input method will not finish.</summary>
    public void TypeComposition()
    {
        Type(Composition);
        Composition = "";
    }

    /// <summary>The word was taken as it stands, and the input method shall forget it.</summary>
    internal bool EndsComposition { get; set; }

    /// <param name="start">Of the clause, in whole characters; without a length the caret stands there.</param>
    public void Compose(string text, int start, int length)
    {
        Composition = text;
        // Some methods always tell of a caret at the start.
        if (length > 0)
            ComposedPart = (UnitsOf(start), UnitsOf(start + length));
        else if (start > 0)
            ComposedPart = (0, UnitsOf(start));

        int UnitsOf(int characters) => text.EnumerateRunes().Take(characters).Sum(static it => it.Utf16SequenceLength);
    }

    protected internal override void Attach() => World.At(FrameStage.Input, NextFrame);

    /// <inheritdoc cref="Input.GetTouch"/>
    internal Touch TouchOf(int id)
    {
        foreach (var touch in touches)
        {
            if (touch.Id == id)
                return touch;
        }
        var button = buttons[id];
        // Beside the left button the others have its place: two that seem to lie apart would zoom the field.
        var position = button.IsActive && !buttons[0].IsActive ? button.Position : MousePosition;
        if (!button.IsHeld)
            return new Touch(id, position, button is { IsActive: true, Phase: TouchPhase.Canceled } ? TouchPhase.Canceled : TouchPhase.Ended);
        return new Touch(id, position, button.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved, button.Delta);
    }

    internal Pointer Button(int button) => buttons[button];

    private void NextFrame()
    {
        // Hardly any swipe is quite straight.
        Scrolled = MathF.Abs(scrolling.X) > MathF.Abs(scrolling.Y) ? -scrolling.X : scrolling.Y;
        scrolling = default;
        var isBusy = false;
        // The fingers of the wheel share no frame with what is pressed: the field would take that for one of them, and hear of no click.
        var mayBegin = Pinch.Touches.Count == 0 || Pinch.IsDragging;
        foreach (var button in buttons)
        {
            button.NextFrame(mayBegin);
            isBusy |= button.IsBusy;
        }
        MousePosition = buttons[0].IsActive ? buttons[0].Position : mouse;
        touches.Clear();
        for (var id = 0; id < fingers.Length; id++)
        {
            var finger = fingers[id];
            finger.NextFrame(mayBegin);
            isBusy |= finger.IsBusy;
            if (finger.IsActive)
                touches.Add(new Touch(id, finger.Position, finger.Phase, finger.Delta));
        }
        Pinch.NextFrame(mouse, isFree: !isBusy);
        keys.NextFrame();
        (coming, strokes) = (strokes, coming);
        coming.Clear();
    }
}
