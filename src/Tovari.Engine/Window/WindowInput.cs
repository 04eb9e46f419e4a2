using System.Numerics;
using Raylib_cs;

namespace Tovari.Engine;

/// <summary>Reports what changed at the window's mouse and keys, so that a script may play beside a resting mouse.</summary>
internal sealed class WindowInput(InputDevices devices)
{
    private static readonly Key[] Keys = Enum.GetValues<Key>();

    private readonly bool[] held = new bool[Keys.Length];
    private Vector2 mouse = new(float.NaN);

    public void Poll()
    {
        var position = Raylib.GetMousePosition();
        position.Y = Screen.Height - position.Y;
        if (position != mouse)
            devices.MoveMouse(mouse = position);
        for (var button = 0; button < InputDevices.MostTouches; button++)
        {
            if (Raylib.IsMouseButtonPressed((MouseButton)button))
                devices.PressButton(button);
            if (Raylib.IsMouseButtonReleased((MouseButton)button))
                devices.ReleaseButton(button);
        }
        var notches = Raylib.GetMouseWheelMove();
        if (notches != 0)
            devices.Scroll(notches);
        PollKeys();
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            devices.Type(char.ConvertFromUtf32(letter));
    }

    private void PollKeys()
    {
        for (var i = 0; i < Keys.Length; i++)
        {
            var (left, right) = Codes(Keys[i]);
            var isDown = Raylib.IsKeyDown(left) || Raylib.IsKeyDown(right);
            if (isDown && !held[i] || Raylib.IsKeyPressedRepeat(left))
                devices.PressKey(Keys[i]);
            if (!isDown && held[i])
                devices.ReleaseKey(Keys[i]);
            held[i] = isDown;
        }
    }

    /// <summary>The numbers of <see cref="Key"/> are the library's own; only modifiers stand there twice.</summary>
    private static (KeyboardKey Left, KeyboardKey Right) Codes(Key key) => key switch
    {
        Key.Shift => (KeyboardKey.LeftShift, KeyboardKey.RightShift),
        Key.Control => (KeyboardKey.LeftControl, KeyboardKey.RightControl),
        Key.Alt => (KeyboardKey.LeftAlt, KeyboardKey.RightAlt),
        Key.Enter => (KeyboardKey.Enter, KeyboardKey.KpEnter),
        _ => ((KeyboardKey)key, (KeyboardKey)key),
    };
}
