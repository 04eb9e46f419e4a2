using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL_Keymod;

namespace Tovari.Engine;

/// <summary>A key in the form that X11 input methods expect: its symbol, its position on the keyboard and the modifiers.</summary>
internal readonly unsafe partial record struct X11Key(uint Symbol, uint Code, uint State)
{
    /// <summary>The flag in <see cref="State"/> for a key that was released.</summary>
    public const uint ReleasedFlag = 1 << 30;

    /// <summary>The lowest key code of X11. Input methods count from 0.</summary>
    private const uint FirstCode = 8;

    private const uint DefaultKeyboard = 0x100;

    /// <summary>SDL's modifier keys and the matching flags in <see cref="State"/>.</summary>
    private static readonly (SDL_Keymod Key, uint Bit)[] Modifiers =
    [
        (SDL_KMOD_SHIFT, 1), (SDL_KMOD_CAPS, 2), (SDL_KMOD_CTRL, 4), (SDL_KMOD_ALT, 8), (SDL_KMOD_NUM, 16), (SDL_KMOD_GUI, 64), (SDL_KMOD_MODE, 128),
    ];

    public static X11Key Of(in SDL_KeyboardEvent it)
    {
        var window = SDL3.SDL_GetWindowProperties(SDL3.SDL_GetWindowFromID(it.windowID));
        var display = SDL3.SDL_GetPointerProperty(window, SDL3.SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        // The first byte is the index of the current keyboard layout. X11 stores it in bits 13 and 14 of a key's state.
        var keyboardState = stackalloc byte[32];
        XkbGetState(display, DefaultKeyboard, keyboardState);
        var state = (uint)keyboardState[0] << 13;
        foreach (var (key, bit) in Modifiers)
            state |= (it.mod & key) != 0 ? bit : 0;
        nuint symbol;
        uint consumedModifiers;
        XkbLookupKeySym(display, (byte)it.raw, state, &consumedModifiers, &symbol);
        return new X11Key((uint)symbol, it.raw - FirstCode, it.down ? state : state | ReleasedFlag);
    }

    [LibraryImport("libX11.so.6")]
    private static partial int XkbGetState(nint display, uint keyboard, byte* state);

    [LibraryImport("libX11.so.6")]
    private static partial int XkbLookupKeySym(nint display, byte code, uint state, uint* consumedModifiers, nuint* symbol);
}
