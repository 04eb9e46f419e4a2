using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>
/// Reads the events of the window in their order. While an input method processes a pressed key, later events wait, but the game continues.
/// </summary>
internal sealed unsafe class WindowEvents(IInputMethod? inputMethod, InputDevices devices)
{
    /// <summary>How long a frame waits at most for the answer to a key. Without waiting, typing would be delayed at low frame rates.</summary>
    private static readonly TimeSpan MaxWaitPerFrame = TimeSpan.FromMilliseconds(5);

    // The pressed key that the input method is processing, the answer whether it uses the key, and the time when it received the key. The answer is
    // null if no key is being processed.
    private SDL_Event pendingKey;
    private Task<bool>? pendingAnswer;
    private long queryTime;

    /// <summary>Whether the last key event was a press that the input method has used. The text of this key is then skipped.</summary>
    private bool isKeyUsed;

    private bool isTypingWithInputMethod;

    /// <summary>Whether the input method has exceeded the timeout. It then gets no more keys until the player leaves the text field.</summary>
    private bool ignoresInputMethod;

    /// <summary>How long a key may wait for the input method. After that, the text field continues without the input method.</summary>
    public TimeSpan InputMethodTimeout { get; set; } = TimeSpan.FromSeconds(1);

    /// <summary>Whether the player is in a text field that uses the input method.</summary>
    public bool IsTypingWithInputMethod
    {
        set
        {
            if (inputMethod == null || value == isTypingWithInputMethod)
                return;
            (isTypingWithInputMethod, ignoresInputMethod) = (value, false);
            if (value)
                inputMethod.EnterField();
            else
                LeaveInputMethod();
        }
    }

    /// <summary>Reads the next event. Returns false if there are no more for this frame.</summary>
    public bool TryRead(SDL_Event* it)
    {
        while (pendingAnswer == null ? SDL_PollEvent(it) : TryFinishKey())
        {
            if (pendingAnswer != null)
            {
                pendingAnswer = null;
                if (isKeyUsed)
                    continue;
                *it = pendingKey;
                return true;
            }
            // Keeps the composition as text, before the input method notices the loss of the focus and discards it.
            if (it->Type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST)
                IsTypingWithInputMethod = false;
            // Skips the text of a key that the input method has used.
            if (isKeyUsed && it->Type == SDL_EventType.SDL_EVENT_TEXT_INPUT)
                continue;
            if (it->Type is not (SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP))
                return true;
            isKeyUsed = false;
            // Events without a key code aren't passed to the input method, such as those of accented letters made of two keys.
            if (!isTypingWithInputMethod || ignoresInputMethod || it->key.raw == 0)
                return true;
            var answer = inputMethod!.ProcessKey(it->key);
            if (!it->key.down)
                return true;
            (pendingKey, pendingAnswer, queryTime) = (*it, answer, Stopwatch.GetTimestamp());
        }
        inputMethod?.ApplyChanges(devices);
        return false;
    }

    /// <summary>Returns whether the pending key is finished, because the input method has answered or exceeded the timeout.</summary>
    private bool TryFinishKey()
    {
        if (Task.WaitAny([pendingAnswer!], MaxWaitPerFrame) < 0)
        {
            if (Stopwatch.GetElapsedTime(queryTime) < InputMethodTimeout)
                return false;
            ignoresInputMethod = true;
            LeaveInputMethod();
        }
        // Enters text from the input method before the key takes effect.
        inputMethod!.ApplyChanges(devices);
        isKeyUsed = pendingAnswer is { IsCompletedSuccessfully: true, Result: true };
        return true;
    }

    /// <summary>Leaves the input method and keeps the composition as text.</summary>
    private void LeaveInputMethod()
    {
        inputMethod!.LeaveField();
        devices.CommitComposition();
    }
}
