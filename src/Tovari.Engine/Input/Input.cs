using System.Numerics;

namespace Tovari.Engine;

/// <summary>What the player does with fingers, mouse and keys, as of this frame.</summary>
public static class Input
{
    private static InputDevices Devices => World.Current.Module<InputDevices>();

    /// <summary>
    /// The fingers on the screen, those that ended in this frame included. The mouse isn't among them, see
    /// <see cref="GetTouch"/>.
    /// </summary>
    public static IReadOnlyList<Touch> Touches => Devices.Touches;

    /// <summary>
    /// Two fingers that stand for the wheel, or for a drag with Control, over the open field; else none. They are for whoever
    /// zooms the field by pinching, and for nobody else: they touch nothing.
    /// </summary>
    public static IReadOnlyList<Touch> MousePinch => Devices.Pinch.Touches;

    /// <summary>Pixels from the bottom left of the screen.</summary>
    public static Vector2 MousePosition => Devices.MousePosition;

    /// <summary>Notches that the wheel turned; positive ones away from the user.</summary>
    public static float Scroll => Devices.Scrolled;

    /// <summary>
    /// Keys and texts since the last frame, by input methods too, in their order: a letter may come before or after the key that
    /// deletes one.
    /// </summary>
    public static IReadOnlyList<Stroke> Strokes => Devices.Strokes;

    /// <inheritdoc cref="InputDevices.Composition"/>
    public static string Composition => Devices.Composition;

    /// <inheritdoc cref="InputDevices.ComposedPart"/>
    internal static (int Start, int End) ComposedPart => Devices.ComposedPart;

    public static string Clipboard
    {
        get => Devices.Clipboard.Text;
        set => Devices.Clipboard.Text = value;
    }

    /// <summary>
    /// The finger of that id, 0 to 6; without one the mouse button of that number: moved as long as it is held, cancelled in the
    /// frame in which it was called off, and else ended.
    /// </summary>
    public static Touch GetTouch(int id) => Devices.TouchOf(id);

    /// <summary>0 is the left button, 1 the right one, 2 the wheel.</summary>
    public static bool IsButtonHeld(int button) => Devices.Button(button).IsHeld;

    public static bool IsKeyHeld(Key key) => Devices.Keys.IsHeld(key);

    /// <summary>Whether the key went down in this frame, or the system repeats it while it is held.</summary>
    public static bool IsKeyPressed(Key key) => Devices.Keys.IsStruck(key);
}
