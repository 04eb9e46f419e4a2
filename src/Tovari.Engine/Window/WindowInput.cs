using System.Numerics;
using Raylib_cs;

namespace Tovari.Engine;

/// <summary>Reports what changed at the window's mouse and keys, so that a script may play beside a resting mouse.</summary>
internal sealed class WindowInput(InputDevices devices)
{
    private static readonly Key[] Keys = Enum.GetValues<Key>();

    /// <summary>Keys that stand twice on the keyboard.</summary>
    private static readonly (Key Key, KeyboardKey Twin)[] Twins =
    [
        (Key.Shift, KeyboardKey.RightShift),
        (Key.Control, KeyboardKey.RightControl),
        (Key.Alt, KeyboardKey.RightAlt),
        (Key.Enter, KeyboardKey.KpEnter),
    ];

    private readonly WindowButtons buttons = new(devices);
    private readonly HashSet<Key> held = [];
    private Vector2 mouse = new(float.NaN);

    /// <summary>True when the player did anything.</summary>
    public bool Poll()
    {
        var position = Raylib.GetMousePosition();
        position.Y = Screen.Height - position.Y;
        var hasMoved = position != mouse;
        var hasPressed = buttons.Poll(float.IsNaN(mouse.X) ? position : mouse, position);
        if (hasMoved || hasPressed)
            devices.MoveMouse(mouse = position);
        var notches = Raylib.GetMouseWheelMove();
        if (notches != 0)
            devices.Scroll(notches);
        PollKeys();
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            devices.Type(char.ConvertFromUtf32(letter));
        return hasMoved || hasPressed || notches != 0 || held.Count > 0;
    }

    private void PollKeys()
    {
        // Only this queue knows of keys that were struck and let go within a frame.
        for (var code = Raylib.GetKeyPressed(); code != 0; code = Raylib.GetKeyPressed())
        {
            var key = KeyOf((KeyboardKey)code);
            if (Array.BinarySearch(Keys, key) >= 0 && held.Add(key))
                devices.PressKey(key);
        }
        foreach (var key in Keys)
        {
            if (!held.Contains(key))
                continue;
            if (Raylib.IsKeyPressedRepeat((KeyboardKey)key))
                devices.PressKey(key);
            if (IsDown(key))
                continue;
            held.Remove(key);
            devices.ReleaseKey(key);
        }
    }

    /// <summary>The numbers of <see cref="Key"/> are the library's own, so only the twins need a look.</summary>
    private static Key KeyOf(KeyboardKey code)
    {
        foreach (var (key, twin) in Twins)
        {
            if (twin == code)
                return key;
        }
        return (Key)code;
    }

    private static bool IsDown(Key key)
    {
        if (Raylib.IsKeyDown((KeyboardKey)key))
            return true;
        foreach (var (of, twin) in Twins)
        {
            if (of == key)
                return Raylib.IsKeyDown(twin);
        }
        return false;
    }
}
