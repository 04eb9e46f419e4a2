using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>ALSA's default device. Used on Linux machines without a sound server.</summary>
internal sealed unsafe partial class AlsaOutput : ISoundOutput
{
    private const string LibraryName = "libasound.so.2";

    // ALSA's constants SND_PCM_STREAM_PLAYBACK, SND_PCM_FORMAT_FLOAT_LE and SND_PCM_ACCESS_RW_INTERLEAVED.
    private const int PlaybackDirection = 0;
    private const int Float32Format = 14;
    private const int InterleavedAccess = 3;

    /// <summary>
    /// Number of errors that one call of <see cref="Play"/> tolerates. Several can follow each other: after a sleep of the machine, a card can first
    /// report the suspension and then a gap in the sound.
    /// </summary>
    private const int MaxFailures = 3;

    private readonly nint pcmHandle;

    private AlsaOutput(nint pcmHandle) => this.pcmHandle = pcmHandle;

    /// <summary>Returns null if there is no usable device.</summary>
    public static AlsaOutput? Open()
    {
        if (!NativeLibrary.TryLoad(LibraryName, out var library))
            return null;
        // Without a card, ALSA would print error messages to the terminal.
        if (NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var setErrorHandler))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)setErrorHandler)(&IgnoreError);
        nint pcmHandle;
        // "plug" converts the samples, because most cards don't support floating-point samples. "default" alone doesn't convert them if the player
        // has configured the card itself as the default.
        if (OpenDevice(&pcmHandle, "plug:default", PlaybackDirection, 0) < 0)
            return null;
        var card = new AlsaOutput(pcmHandle);
        if (SetFormat(pcmHandle, Float32Format, InterleavedAccess, 2, AudioMixer.SampleRate, 1, AudioDevice.BufferMilliseconds * 1000) >= 0)
            return card;
        card.Dispose();
        return null;

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void IgnoreError()
        {
        }
    }

    public bool Play(ReadOnlySpan<float> stereo)
    {
        fixed (float* samples = stereo)
        {
            for (int playedSamples = 0, failureCount = 0; playedSamples < stereo.Length;)
            {
                var frames = Write(pcmHandle, samples + playedSamples, (nuint)(stereo.Length - playedSamples) / 2);
                // The device must be restarted after a gap or a suspension of the machine. If that doesn't help, it is gone.
                if (frames < 0 && (++failureCount > MaxFailures || Recover(pcmHandle, (int)frames, 1) < 0))
                    return false;
                playedSamples += Math.Max((int)frames, 0) * 2;
            }
        }
        return true;
    }

    public void Dispose() => CloseDevice(pcmHandle);

    [LibraryImport(LibraryName, EntryPoint = "snd_pcm_open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int OpenDevice(nint* pcmHandle, string device, int direction, int mode);

    [LibraryImport(LibraryName, EntryPoint = "snd_pcm_set_params")]
    private static partial int SetFormat(nint pcmHandle, int sampleFormat, int access, uint channels, uint rate, int mayResample, uint microseconds);

    [LibraryImport(LibraryName, EntryPoint = "snd_pcm_writei")]
    private static partial nint Write(nint pcmHandle, float* samples, nuint frames);

    [LibraryImport(LibraryName, EntryPoint = "snd_pcm_recover")]
    private static partial int Recover(nint pcmHandle, int error, int suppressesMessage);

    [LibraryImport(LibraryName, EntryPoint = "snd_pcm_close")]
    private static partial int CloseDevice(nint pcmHandle);
}
