/*
 * Feeds interleaved stereo floats to an SDL stream on the default playback device. Open creates
 * and starts the stream; Play blocks while too much is queued, then adds its samples. After
 * Dispose the stream is gone, so Play must not be called again.
 */
using SDL;
using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>The player's sound device on Windows and macOS, through SDL. Switches automatically when the player selects another device.</summary>
internal sealed unsafe class SdlOutput : ISoundOutput
{
    /// <summary>
    /// Milliseconds become frames, and each stereo frame takes 2 * 4 = 8 bytes.
    /// </summary>
    private const int MaxQueuedBytes = (int)AudioDevice.BufferMilliseconds * AudioMixer.SampleRate / 1000 * 2 * sizeof(float);

    private readonly SDL_AudioStream* stream;

    private SdlOutput(SDL_AudioStream* stream) => this.stream = stream;

    /// <summary>Returns null if there is no device.</summary>
    public static SdlOutput? Open()
    {
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) == 0 && !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return null;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioMixer.SampleRate };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (stream == null)
            return null;
        // SDL opens this device paused; without resuming it, the queue would never drain and Play
        // would eventually block forever.
        SDL_ResumeAudioStreamDevice(stream);
        return new SdlOutput(stream);
    }

    public bool Play(ReadOnlySpan<float> stereo)
    {
        while (SDL_GetAudioStreamQueued(stream) > MaxQueuedBytes)
            Thread.Sleep(5);
        fixed (float* samples = stereo)
            return SDL_PutAudioStreamData(stream, (nint)samples, stereo.Length * sizeof(float));
    }

    public void Dispose() => SDL_DestroyAudioStream(stream);
}
