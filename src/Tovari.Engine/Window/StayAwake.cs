using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>Until it is disposed, the machine neither sleeps nor darkens its screen because nobody touches it. Not every system can promise that.</summary>
public sealed class StayAwake : IDisposable
{
    /// <param name="reason">What the system tells its user.</param>
    public StayAwake(string reason)
    {
        SDL_SetHint(SDL_HINT_SCREENSAVER_INHIBIT_ACTIVITY_NAME, reason);
        if (!SDL_DisableScreenSaver())
            DebugLog.Log($"The machine may fall asleep: {SDL_GetError()}");
    }

    public void Dispose() => SDL_EnableScreenSaver();
}
