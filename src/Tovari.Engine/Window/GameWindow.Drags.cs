using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Tovari.Engine;

/// <summary>
/// On Windows and macOS, polling for events blocks while the player moves or resizes the window. Meanwhile SDL repeatedly requests a redraw,
/// which the game uses to run its frames.
/// </summary>
public sealed unsafe partial class GameWindow
{
    /// <summary>Value in a redraw event that is raised while the player moves or resizes the window.</summary>
    private const int DuringDragValue = 1;

    /// <summary>The window that runs a frame when SDL requests a redraw. Set only while this window polls for events.</summary>
    private static GameWindow? redrawTarget;

    private static void WatchDrags()
    {
        if (!OperatingSystem.IsLinux())
            SDL3.SDL_AddEventWatch(&RunFrameDuringDrag, 0);
    }

    private static void StopWatchingDrags() => SDL3.SDL_RemoveEventWatch(&RunFrameDuringDrag, 0);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool RunFrameDuringDrag(nint userData, SDL_Event* it)
    {
        if (it->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && it->window.data1 == DuringDragValue && redrawTarget is { } game)
        {
            // A frame can raise this event itself and must not start another frame.
            redrawTarget = null;
            game.window.Measure();
            game.RunFrame(game.MeasureFrameTime());
            redrawTarget = game;
        }
        return true;
    }
}
