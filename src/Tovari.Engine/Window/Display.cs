using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>
/// The connection to the player's desktop. It stays open, because a virtual display restarts when its last client disconnects, and a window
/// that opens at that moment would fail.
/// </summary>
internal static partial class Display
{
    /// <summary>The environment variable that selects the input method for X11 programs.</summary>
    public const string InputMethodVariable = "XMODIFIERS";

    private const int MaxInitializationAttempts = 20;

    private static readonly Lazy<Task<InputMethod?>> inputMethodSearch = new(static () => Task.Run(InputMethod.Find));
    private static readonly Lazy<Task<string[]>> unresponsiveBusVariables = new(static () => Task.Run(DBusProbe.FindUnresponsiveBusVariables));

    /// <summary>
    /// Whether the connection to a Wayland desktop has failed, which also closes the window. Polling for events could then block forever, in the
    /// library that draws the window's borders.
    /// </summary>
    public static bool IsConnectionLost
    {
        get
        {
            var connection = SDL_GetPointerProperty(SDL_GetGlobalProperties(), SDL_PROP_GLOBAL_VIDEO_WAYLAND_WL_DISPLAY_POINTER, 0);
            return connection != 0 && GetWaylandError(connection) != 0;
        }
    }

    /// <summary>The player's input method if the game communicates with it directly instead of through SDL; otherwise null.</summary>
    public static InputMethod? InputMethod { get; private set; }

    /// <summary>Called when an X11 or Windows desktop ends, before the program ends with it. This can happen during any call of SDL.</summary>
    public static Action? DesktopSessionEndHandler { get; set; }

    /// <summary>Starts the queries whose results <see cref="Connect"/> needs, on background threads.</summary>
    public static void StartQueries()
    {
        if (OperatingSystem.IsLinux())
            _ = (inputMethodSearch.Value, unresponsiveBusVariables.Value);
    }

    /// <summary>Connects to the desktop. Returns whether this succeeded.</summary>
    public static bool Connect()
    {
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) != 0)
            return true;
        if (OperatingSystem.IsLinux() && IsUnset("WAYLAND_DISPLAY"))
        {
            if (IsUnset("DISPLAY"))
                return false;
            // Otherwise SDL would also try other drivers, even that for a text terminal.
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);
        }
        // The product name is also the identifier, because task bars show the identifier if the desktop has no name for the program.
        SDL_SetAppMetadata(AppInfo.ProductName, AppInfo.Version, AppInfo.ProductName);
        // The program itself handles the signals that quit it.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);
        // Otherwise some desktops switch off their shadows and animations while the game is open.
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"u8);
        // The click that activates the window also reaches the game. By default, SDL would ignore it.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // Otherwise SDL would report each finger also as a mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_KEYCODE_OPTIONS, "latin_letters,hide_numpad"u8);
        // The text field shows the composition itself; the input method only lists the candidates.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        if (OperatingSystem.IsLinux())
            ConfigureInputMethodAndMessageBuses();
        var isOpen = TryInitializeVideo();
        if (SDL_GetCurrentVideoDriver() != "x11")
            InputMethod = null;
        return isOpen;
    }

    /// <summary>
    /// Finds the input method, and makes SDL ignore message buses that would block it. Only for Linux: other systems don't use these buses.
    /// </summary>
    private static void ConfigureInputMethodAndMessageBuses()
    {
        StartQueries();
        InputMethod = inputMethodSearch.Value.Result;
        // Changes the variable only for native code. Programs that the game starts get the player's value.
        foreach (var variable in unresponsiveBusVariables.Value.Result)
            SetVariable(variable, DBusProbe.FailingAddress, 1);
        // On X11, SDL then uses no input method and only combines accents with letters. This has no effect on Wayland, where SDL reads a copy of the
        // variables that it made earlier.
        if (InputMethod != null)
            SetVariable(InputMethodVariable, "@im=none", 1);
    }

    /// <summary>Calls <see cref="DesktopSessionEndHandler"/>. To be called when the desktop ends, and the program with it.</summary>
    public static void RunDesktopSessionEndHandler()
    {
        if (DesktopSessionEndHandler is { } handler)
            Guard.Run(handler);
    }

    /// <summary>Tries to connect for about a second, because a virtual display may be restarting.</summary>
    private static bool TryInitializeVideo()
    {
        for (var i = 0; i < MaxInitializationAttempts; i++)
        {
            if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            {
                if (SDL_GetCurrentVideoDriver() == "x11")
                {
                    X11Errors.InstallHandlers();
                    // X11 reads the identifier as Latin-1, so that kana would turn into boxes.
                    SDL_SetAppMetadataProperty(SDL_PROP_APP_METADATA_IDENTIFIER_STRING, AppInfo.LatinName);
                }
                return true;
            }
            Thread.Sleep(50);
        }
        return false;
    }

    private static bool IsUnset(string variable) => string.IsNullOrEmpty(Environment.GetEnvironmentVariable(variable));

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_error")]
    private static partial int GetWaylandError(nint connection);

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
