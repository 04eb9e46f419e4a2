using System.Diagnostics;
using static SDL.SDL3;

namespace Tovari.Engine;

internal sealed class WindowClipboard : IClipboard
{
    /// <summary>More than lies between two strokes of a key that is held.</summary>
    private static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(500);

    private string copied = "";
    private long copiedAt;

    public string Text
    {
        get => SDL_GetClipboardText() ?? "";
        set
        {
            // Some desktops take each text over at once. To copy it again before the library knows of that would end the game on X11.
            var isHeld = value == copied && Stopwatch.GetElapsedTime(copiedAt) < Moment;
            (copied, copiedAt) = (value, Stopwatch.GetTimestamp());
            if (!isHeld)
                SDL_SetClipboardText(value);
        }
    }
}
