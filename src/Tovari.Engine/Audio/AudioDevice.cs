using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tovari.Engine;

/// <summary>Lets the machine's sound device take its samples from the mixer.</summary>
public static unsafe class AudioDevice
{
    private static AudioMixer? mixer;
    private static AudioStream stream;

    /// <summary>Does nothing on a machine without sound.</summary>
    public static void Open(Sound sound)
    {
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
            return;
        mixer = sound.Mixer;
        stream = Raylib.LoadAudioStream(AudioMixer.SampleRate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        sound.HasDevice = true;
    }

    public static void Close()
    {
        if (mixer == null)
            return;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
        mixer = null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames) => mixer?.Render(new Span<float>(buffer, (int)frames * 2));
}
