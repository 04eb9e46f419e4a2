using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>
/// The line to the player's desktop. It stays open: a virtual screen starts anew when its last user leaves, and windows that open
/// meanwhile would meet none.
/// </summary>
internal static partial class Display
{
    /// <summary>The variable that leads programs on X11 to the player's input method.</summary>
    public const string X11Method = "XMODIFIERS";

    private const int Attempts = 20;

    private static readonly Lazy<Task<InputMethod?>> search = new(static () => Task.Run(InputMethod.Find));
    private static readonly Lazy<Task<string[]>> silentBuses = new(static () => Task.Run(MessageBuses.FindSilent));

    /// <summary>
    /// Whether a Wayland desktop has ended, and the window with it. To ask for events then may take for ever: the library that frames
    /// windows there waits until all old ones are read, which can't happen any more.
    /// </summary>
    public static bool IsLost
    {
        get
        {
            var line = SDL_GetPointerProperty(SDL_GetGlobalProperties(), SDL_PROP_GLOBAL_VIDEO_WAYLAND_WL_DISPLAY_POINTER, 0);
            return line != 0 && GetError(line) != 0;
        }
    }

    /// <summary>Where the game asks it by itself.</summary>
    public static InputMethod? InputMethod { get; private set; }

    /// <summary>What must still be done when the desktop ends, in the middle of whatever the window asked of it.</summary>
    public static Action? LastWords { get; set; }

    /// <summary>Begins what can be done beside other work.</summary>
    public static void Prepare()
    {
        if (OperatingSystem.IsLinux())
            _ = (search.Value, silentBuses.Value);
    }

    /// <summary>False where there is none.</summary>
    public static bool Join()
    {
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) != 0)
            return true;
        if (OperatingSystem.IsLinux() && IsUnnamed("WAYLAND_DISPLAY"))
        {
            if (IsUnnamed("DISPLAY"))
                return false;
            // Else the library would also look for others, down to a bare text terminal.
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);
        }
        // Task bars show the identifier where nobody has installed a name for it.
        SDL_SetAppMetadata(AppInfo.ProductName, AppInfo.Version, AppInfo.ProductName);
        // The program has its own way to end.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);
        // Else some desktops switch off their shadows and animations while the game is open.
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"u8);
        // The click that brings the game to the front is a click, too, as everywhere on these desktops.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // A finger is one of several, and no mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_KEYCODE_OPTIONS, "latin_letters,hide_numpad"u8);
        // The field shows the word that is being composed; the input method lists the others.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        if (OperatingSystem.IsLinux())
            LookAtBuses();
        var isOpen = Open();
        if (SDL_GetCurrentVideoDriver() != "x11")
            InputMethod = null;
        return isOpen;
    }

    /// <summary>Elsewhere nobody talks on them, and a slow machine would take that for silence.</summary>
    private static void LookAtBuses()
    {
        Prepare();
        InputMethod = search.Value.Result;
        // Only native code reads these, and programs that the game starts get what the player set.
        foreach (var bus in silentBuses.Value.Result)
            SetVariable(bus, MessageBuses.Nowhere, 1);
        // So that on X11 the library only puts accents on letters. For Wayland it asks its own copy of the variables, made with the first hint.
        if (InputMethod != null)
            SetVariable(X11Method, "@im=none", 1);
    }

    /// <summary>For whoever hears of the desktop's end. The program ends with it.</summary>
    public static void SayLastWords()
    {
        if (LastWords is { } words)
            Guard.Run(words);
    }

    private static bool Open()
    {
        for (var i = 0; i < Attempts; i++)
        {
            if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            {
                if (SDL_GetCurrentVideoDriver() == "x11")
                {
                    X11Errors.Handle();
                    // It is read as Latin-1 there, so that kana would turn into boxes.
                    SDL_SetAppMetadataProperty(SDL_PROP_APP_METADATA_IDENTIFIER_STRING, AppInfo.LatinName);
                }
                return true;
            }
            Thread.Sleep(50);
        }
        return false;
    }

    private static bool IsUnnamed(string variable) => string.IsNullOrEmpty(Environment.GetEnvironmentVariable(variable));

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_error")]
    private static partial int GetError(nint line);

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
