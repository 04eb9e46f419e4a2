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
    private static volatile Sound? sound;
    private static volatile bool isAsking;
    private static Thread? keeper;

    /// <summary>Each keeper has its own: one that outlives its goodbye must not take the next opening for its own.</summary>
    private static ManualResetEventSlim closing = new();

    /// <summary>
    /// Held while the library makes or frees all that it knows of sound. Whoever asks it for events must hold it, too: it looks there for
    /// news of devices, and would write into memory that is somebody else's by then.
    /// </summary>
    internal static Lock Rebuilding { get; } = new();

    /// <summary>Returns at once; the device follows as soon as there is one. A mixer that had it before loses it.</summary>
    public static void Open(Sound of)
    {
        Close();
        var until = closing = new ManualResetEventSlim();
        sound = of;
        keeper = new Thread(() => Keep(of, until)) { IsBackground = true, Name = "Sound" };
        keeper.Start();
    }

    /// <summary>When it returns, the mixer is asked no more; its sounds go on unheard.</summary>
    public static void Close()
    {
        closing.Set();
        // A sound server that has yet to answer would hold up the end of the game.
        keeper?.Join(LongestGoodbye);
        sound = null;
    }

    private static void Keep(Sound of, ManualResetEventSlim until)
    {
        QuietenSystem();
        // Fewer gaps than by default while all processors are busy, as when a town loads. With more, sounds would come late.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "1536"u8);
        // Volume mixers list it beside the program.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, AppInfo.ProductName);
        do
        {
            lock (Rebuilding)
            {
                if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
                    continue;
            }
            Play(of, until);
            AwaitNews(until);
            lock (Rebuilding)
                SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        }
        while (!until.Wait(BetweenLooks));
    }

    /// <summary>Returns when the device is lost or no longer wanted. Another one that the player chooses is followed.</summary>
    private static void Play(Sound of, ManualResetEventSlim until)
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
        while (!until.Wait(BetweenLooks) && isAsking && IsListed(stream));
        of.HasDevice = false;
    }

    /// <summary>
    /// The library tells of a lost device in the window's thread, which may be busy for long while a town loads. By then the device must
    /// still be there.
    /// </summary>
    private static void AwaitNews(ManualResetEventSlim until)
    {
        var told = new ManualResetEventSlim();
        SDL_RunOnMainThread(&Tell, GCHandle.ToIntPtr(GCHandle.Alloc(told)), false);
        // Who closes the sound may be that thread itself.
        WaitHandle.WaitAny([told.WaitHandle, until.WaitHandle]);

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void Tell(nint told)
        {
            var handle = GCHandle.FromIntPtr(told);
            ((ManualResetEventSlim)handle.Target!).Set();
            handle.Free();
        }
    }

    /// <summary>
    /// A device that is gone may go on asking, so that programs don't stand still. The player's choice may be another one by then, which
    /// could not be opened.
    /// </summary>
    private static bool IsListed(SDL_AudioStream* stream)
    {
        var name = SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(stream));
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
