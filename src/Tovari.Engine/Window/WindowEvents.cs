using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>
/// What happens at the window, in its order. While an input method thinks about a key, all that follows waits, and the game goes on.
/// </summary>
internal sealed unsafe class WindowEvents(IInputMethod? method, InputDevices devices)
{
    /// <summary>Usually enough for an answer, so that slow frames don't slow down who types fast.</summary>
    private static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(5);

    private SDL_Event asked;
    private Task<bool>? answer;
    private long askedAt;
    private bool isTaken;
    private bool isWriting;
    private bool isDeaf;

    /// <summary>How long a key may wait for its answer.</summary>
    public TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(1);

    /// <summary>Whether the player writes at this window now.</summary>
    public bool IsWriting
    {
        set
        {
            if (method == null || value == isWriting)
                return;
            (isWriting, isDeaf) = (value, false);
            if (value)
                method.Enter();
            else
                Leave();
        }
    }

    /// <summary>False when there is nothing more for this frame.</summary>
    public bool Next(SDL_Event* it)
    {
        while (answer == null ? SDL_PollEvent(it) : IsAnswered())
        {
            if (answer != null)
            {
                answer = null;
                if (isTaken)
                    continue;
                *it = asked;
                return true;
            }
            // Before the input method hears of it and takes the word back.
            if (it->Type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST)
                IsWriting = false;
            // What the key would have written by itself.
            if (isTaken && it->Type == SDL_EventType.SDL_EVENT_TEXT_INPUT)
                continue;
            if (it->Type is not (SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP))
                return true;
            isTaken = false;
            // What two keys make together comes from none.
            if (!isWriting || isDeaf || it->key.raw == 0)
                return true;
            var taking = method!.Take(it->key);
            if (!it->key.down)
                return true;
            (asked, answer, askedAt) = (*it, taking, Stopwatch.GetTimestamp());
        }
        method?.Deliver(devices);
        return false;
    }

    private bool IsAnswered()
    {
        if (Task.WaitAny([answer!], Moment) < 0)
        {
            if (Stopwatch.GetElapsedTime(askedAt) < Patience)
                return false;
            isDeaf = true;
            Leave();
        }
        // What it has written stands before what the key does.
        method!.Deliver(devices);
        isTaken = answer is { IsCompletedSuccessfully: true, Result: true };
        return true;
    }

    /// <summary>The word stays as it stands.</summary>
    private void Leave()
    {
        method!.Leave();
        devices.TypeComposition();
    }
}
