using System.Diagnostics;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Tovari.Engine;

internal sealed class WindowClipboard : IClipboard
{
    /// <summary>More than lies between two strokes of a key that is held.</summary>
    private static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(500);

    private const string UsualKind = "text/plain;charset=utf-8";

    private string copied = "";
    private long copiedAt;

    public string Text
    {
        get => SDL_HasClipboardData(UsualKind) ? Read(UsualKind) : SDL_GetClipboardText() ?? "";
        set
        {
            // Some desktops take each text over at once. To copy it again before the library knows of that would end the game on X11.
            var isHeld = value == copied && Stopwatch.GetElapsedTime(copiedAt) < Moment;
            (copied, copiedAt) = (value, Stopwatch.GetTimestamp());
            if (!isHeld)
                SDL_SetClipboardText(value);
        }
    }

    /// <summary>
    /// One kind of text alone. For all that there are, the library would ask a program that hangs again and again, and the game would wait
    /// for half a minute on Wayland.
    /// </summary>
    private static unsafe string Read(string kind)
    {
        nuint length;
        var text = SDL_GetClipboardData(kind, &length);
        try
        {
            return Marshal.PtrToStringUTF8(text) ?? "";
        }
        finally
        {
            SDL_free(text);
        }
    }
}
