using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tovari.Engine;

/// <summary>Lets the machine's sound device take its samples from a mixer. There is one device for the whole program.</summary>
public static unsafe partial class AudioDevice
{
    private static volatile Sound? sound;
    private static volatile bool hasFailed;
    private static AudioStream stream;

    /// <summary>Does nothing on a machine without sound. A mixer that had the device before loses it.</summary>
    public static void Open(Sound of)
    {
        Close();
        QuietenSystem();
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
            return;
        (sound, hasFailed) = (of, false);
        stream = Raylib.LoadAudioStream(AudioMixer.SampleRate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        of.HasDevice = true;
    }

    /// <summary>When it returns, the mixer is asked no more; its sounds go on unheard.</summary>
    public static void Close()
    {
        if (sound == null)
            return;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
        sound.HasDevice = false;
        sound = null;
    }

    /// <summary>
    /// Runs on the device's own thread, where an error that got away would end the program. After one the game goes on
    /// without sound.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        var stereo = new Span<float>(buffer, (int)frames * 2);
        stereo.Clear();
        if (hasFailed)
            return;
        try
        {
            sound?.Mixer.Render(stereo);
        }
        catch (Exception error)
        {
            hasFailed = true;
            stereo.Clear();
            DebugLog.LogException(error, "Sound");
        }
    }

    /// <summary>The system's sound library answers a missing sound card with forty lines on the terminal.</summary>
    private static void QuietenSystem()
    {
        try
        {
            SetErrorHandler(&Ignore);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Without that library nobody complains.
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format)
    {
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);
}
