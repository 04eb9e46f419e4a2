using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>Keeps an idle machine from sleeping or turning off its screen until this object is disposed. Not every system supports this.</summary>
public sealed class StayAwake : IDisposable
{
    /// <param name="reason">The reason that the system shows to its user.</param>
    public StayAwake(string reason)
    {
        SDL_SetHint(SDL_HINT_SCREENSAVER_INHIBIT_ACTIVITY_NAME, reason);
        if (!SDL_DisableScreenSaver())
            DebugLog.Log($"Can't keep the machine awake: {SDL_GetError()}");
    }

    public void Dispose() => SDL_EnableScreenSaver();
}
