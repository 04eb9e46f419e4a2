using System.Numerics;

namespace Tovari.Engine;

/// <summary>The player's input by touch, mouse and keyboard, as of this frame.</summary>
public static class Input
{
    private static InputDevices Devices => World.Current.Module<InputDevices>();

    /// <summary>
    /// The touches on the screen, including those that ended in this frame. The mouse isn't one of them, see
    /// <see cref="GetTouch"/>.
    /// </summary>
    public static IReadOnlyList<Touch> Touches => Devices.Touches;

    /// <summary>
    /// Two simulated fingers while the player zooms the field with the mouse wheel, or by dragging with Control held; otherwise empty. They aren't in
    /// <see cref="Touches"/>, so that they don't press buttons.
    /// </summary>
    public static IReadOnlyList<Touch> MousePinchTouches => Devices.Pinch.Touches;

    /// <summary>Pixels from the bottom left of the screen.</summary>
    public static Vector2 MousePosition => Devices.MousePosition;

    /// <summary>Notches that the wheel turned in this frame; positive away from the user or to the left.</summary>
    public static float ScrolledNotches => Devices.ScrolledNotches;

    /// <summary>
    /// Pressed keys and entered text since the last frame, including text from input methods. In the order of the events, so that a Backspace
    /// deletes the right letter.
    /// </summary>
    public static IReadOnlyList<KeyboardInput> KeyboardInputs => Devices.KeyboardInputs;

    /// <inheritdoc cref="InputDevices.Composition"/>
    public static string Composition => Devices.Composition;

    /// <inheritdoc cref="InputDevices.ActiveCompositionRange"/>
    internal static (int Start, int End) ActiveCompositionRange => Devices.ActiveCompositionRange;

    public static string ClipboardText
    {
        get => Devices.Clipboard.Text;
        set => Devices.Clipboard.Text = value;
    }

    /// <summary>
    /// Returns the finger with this id (0 to 6) or, if there is none, the mouse button with this number. A button has the phase Began in
    /// the first frame of a press, then Moved while it is held, Canceled for one frame if the press is canceled, and otherwise Ended.
    /// </summary>
    public static Touch GetTouch(int id) => Devices.GetTouch(id);

    /// <summary>0 is the left button, 1 the right one, 2 the wheel.</summary>
    public static bool IsButtonHeld(int button) => Devices.Button(button).IsHeld;

    public static bool IsKeyHeld(Key key) => Devices.Keys.IsHeld(key);

    /// <summary>Returns whether the key was pressed since the last frame. Each repetition of a held key by the system counts as a press.</summary>
    public static bool WasKeyPressed(Key key) => Devices.Keys.WasPressed(key);
}
