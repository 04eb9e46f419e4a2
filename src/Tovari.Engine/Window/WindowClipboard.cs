using System.Diagnostics;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Tovari.Engine;

internal sealed class WindowClipboard : IClipboard
{
    /// <summary>Another copy of the same text within this time is ignored. Longer than the time between two repetitions of a held key.</summary>
    private static readonly TimeSpan MaxRepeatInterval = TimeSpan.FromMilliseconds(500);

    private const string TextType = "text/plain;charset=utf-8";

    private string lastCopiedText = "";
    private long lastCopyTime;

    public string Text
    {
        get => SDL_HasClipboardData(TextType) ? Read(TextType) : SDL_GetClipboardText() ?? "";
        set
        {
            // Some desktops immediately take over each copied text. On X11, the game would crash if it copied again before SDL has noticed this, so
            // repeated copies by a held key are ignored.
            var isHeld = value == lastCopiedText && Stopwatch.GetElapsedTime(lastCopyTime) < MaxRepeatInterval;
            (lastCopiedText, lastCopyTime) = (value, Stopwatch.GetTimestamp());
            if (!isHeld)
                SDL_SetClipboardText(value);
        }
    }

    /// <summary>
    /// Returns the copied text in one format. SDL_GetClipboardText would request several formats, one after the other, and block the game for 25
    /// seconds on Wayland if the program that provides the text hangs.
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
