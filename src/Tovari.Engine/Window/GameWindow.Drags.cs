using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Tovari.Engine;

/// <summary>
/// On Windows and macOS who asks for events has to wait as long as the player holds the window's frame. Meanwhile the library wants the
/// window drawn again and again, which keeps the game going.
/// </summary>
public sealed unsafe partial class GameWindow
{
    /// <summary>In the event that wants a window drawn.</summary>
    private const int IsHeld = 1;

    private static GameWindow? asking;

    private static void WatchDrags()
    {
        if (!OperatingSystem.IsLinux())
            SDL3.SDL_AddEventWatch(&GoOnWhileHeld, 0);
    }

    private static void ForgetDrags() => SDL3.SDL_RemoveEventWatch(&GoOnWhileHeld, 0);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool GoOnWhileHeld(nint nothing, SDL_Event* it)
    {
        if (it->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && it->window.data1 == IsHeld && asking is { } game)
        {
            // A frame that waits may hear of the window itself, and must not begin another one in its middle.
            asking = null;
            game.window.Measure();
            game.GoOn(game.TakeTime());
            asking = game;
        }
        return true;
    }
}
