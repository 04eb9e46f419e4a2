using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>
/// Lets the player's sound device take its samples from a mixer. There is one for the whole program, kept by a thread of its own: a
/// sound server may answer late, die, and come back.
/// </summary>
public static unsafe class AudioDevice
{
    /// <summary>Players have set their volume for a game this loud.</summary>
    private const float Gain = 0.6875f;

    private static readonly TimeSpan BetweenLooks = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan LongestGoodbye = TimeSpan.FromSeconds(1);

    /// <summary>Of the picture, should a sound server not answer. Usually it takes a tenth of a millisecond.</summary>
    private static readonly TimeSpan LongestPause = TimeSpan.FromMilliseconds(100);

    private static readonly ManualResetEventSlim Closing = new();
    private static readonly ManualResetEventSlim Waiting = new();
    private static readonly ManualResetEventSlim Gone = new();
    private static volatile Sound? sound;
    private static volatile bool isAsking;
    private static volatile int goodbyes;
    private static Thread? keeper;

    /// <summary>Returns at once; the device follows as soon as there is one. A mixer that had it before loses it.</summary>
    public static void Open(Sound of)
    {
        Close();
        Closing.Reset();
        sound = of;
        keeper = new Thread(() => Keep(of)) { IsBackground = true, Name = "Sound" };
        keeper.Start();
    }

    /// <summary>When it returns, the mixer is asked no more; its sounds go on unheard.</summary>
    public static void Close()
    {
        Closing.Set();
        // A sound server that has yet to answer would hold up the end of the game.
        keeper?.Join(LongestGoodbye);
        sound = null;
    }

    private static void Keep(Sound of)
    {
        QuietenSystem();
        // Fewer gaps than by default while all processors are busy, as when a town loads. With more, sounds would come late.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "1536"u8);
        // Volume mixers list it beside the program.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, AppInfo.ProductName);
        do
        {
            if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
                continue;
            Play(of);
            LetGo();
        }
        while (!Closing.Wait(BetweenLooks));
    }

    /// <summary>Returns when the device is lost or no longer wanted. Another one that the player chooses is followed.</summary>
    private static void Play(Sound of)
    {
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = AudioMixer.SampleRate };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
        if (stream == null)
            return;
        SDL_SetAudioStreamGain(stream, Gain);
        of.HasDevice = true;
        SDL_ResumeAudioStreamDevice(stream);
        do
            isAsking = false;
        while (!Closing.Wait(BetweenLooks) && isAsking && IsListed());
        of.HasDevice = false;
    }

    /// <summary>
    /// With each event that the window's thread asks for, the library has it look after the devices. So it first hears of a lost one, which
    /// may take long while a town loads, and then waits for the moment in which all go. Else either would end the program.
    /// </summary>
    private static void LetGo()
    {
        Waiting.Reset();
        Gone.Reset();
        SDL_RunOnMainThread(&AwaitEnd, ++goodbyes, false);
        // Who closes the sound may be that thread itself.
        WaitHandle.WaitAny([Waiting.WaitHandle, Closing.WaitHandle]);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        Gone.Set();

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void AwaitEnd(nint goodbye)
        {
            // One that nobody waited for stands before what this one is about.
            if (goodbye != goodbyes)
                return;
            Waiting.Set();
            Gone.Wait(LongestPause);
        }
    }

    /// <summary>A device that is gone may go on asking, so that programs don't stand still.</summary>
    private static bool IsListed()
    {
        var name = SDL_GetAudioDeviceName(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK);
        using var devices = SDL_GetAudioPlaybackDevices();
        for (var i = 0; i < devices?.Count; i++)
        {
            if (SDL_GetAudioDeviceName(devices[i]) == name)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Runs on the device's own thread, where an error that got away would end the program. After one the game goes on
    /// without sound.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint data, SDL_AudioStream* stream, int missing, int total)
    {
        const int most = 512;
        var samples = stackalloc float[most];
        isAsking = true;
        try
        {
            for (var left = missing / sizeof(float); left > 0 && sound is { } heard; left -= most)
            {
                var stereo = new Span<float>(samples, Math.Min(left, most));
                heard.Mixer.Render(stereo);
                SDL_PutAudioStreamData(stream, (nint)samples, stereo.Length * sizeof(float));
            }
        }
        catch (Exception error)
        {
            sound = null;
            DebugLog.LogException(error, "Sound");
        }
    }

    /// <summary>
    /// The system's sound libraries answer a missing sound card or server with up to forty lines on the terminal. They stay loaded: each
    /// new look for a device would lose some memory with them.
    /// </summary>
    private static void QuietenSystem()
    {
        if (NativeLibrary.TryLoad("libasound.so.2", out var library) && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var set))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)set)(&Ignore);
        if (NativeLibrary.TryLoad("libpipewire-0.3.so.0", out library) && NativeLibrary.TryGetExport(library, "pw_log_set_level", out set))
            ((delegate* unmanaged[Cdecl]<int, void>)set)(0);

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void Ignore()
        {
        }
    }
}
