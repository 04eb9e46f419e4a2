using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>
/// Reads the events of the window in their order. While an input method processes a key, all later events wait, but the game continues.
/// </summary>
internal sealed unsafe class WindowEvents(IInputMethod? method, InputDevices devices)
{
    /// <summary>How long a frame waits for the input method. Usually it answers in time, so that typing isn't delayed at low frame rates.</summary>
    private static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(5);

    private SDL_Event asked;
    private Task<bool>? answer;
    private long askedAt;
    private bool isTaken;
    private bool isWriting;
    private bool isDeaf;

    /// <summary>How long a key may wait for the input method. After that, the text field continues without the input method.</summary>
    public TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(1);

    /// <summary>Whether the player is in a text field that uses the input method.</summary>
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

    /// <summary>Reads the next event. Returns false if there are no more for this frame.</summary>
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
            // Keeps the composition as text, before the input method notices the loss of the focus and discards it.
            if (it->Type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST)
                IsWriting = false;
            // Skips the text of a key that the input method has used.
            if (isTaken && it->Type == SDL_EventType.SDL_EVENT_TEXT_INPUT)
                continue;
            if (it->Type is not (SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP))
                return true;
            isTaken = false;
            // Letters made of two keys, such as accented ones, aren't passed to the input method, because they have no key code.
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
        // Text from the input method comes before the effect of the key.
        method!.Deliver(devices);
        isTaken = answer is { IsCompletedSuccessfully: true, Result: true };
        return true;
    }

    /// <summary>Leaves the input method and keeps the composition as text.</summary>
    private void Leave()
    {
        method!.Leave();
        devices.TypeComposition();
    }
}
