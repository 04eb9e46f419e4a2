using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// The desktop's sound server: PulseAudio, or PipeWire with the same protocol. Switches automatically when the player selects another device.
/// </summary>
internal sealed unsafe partial class PulseAudioOutput : ISoundOutput
{
    private const string LibraryName = "libpulse-simple.so.0";

    // PA_STREAM_PLAYBACK and PA_SAMPLE_FLOAT32LE in the headers of the library.
    private const int PlaybackDirection = 1;
    private const int Float32Format = 5;

    /// <summary>Lets the server select the value.</summary>
    private const uint ServerDefault = uint.MaxValue;

    private readonly nint connection;

    private PulseAudioOutput(nint connection) => this.connection = connection;

    /// <summary>Returns null if the game can't connect to a server.</summary>
    public static PulseAudioOutput? Open()
    {
        if (!NativeLibrary.TryLoad(LibraryName, out _))
            return null;
        var format = new Format(Float32Format, AudioMixer.SampleRate, 2);
        var bufferSizes = new BufferSizes(ServerDefault, AudioDevice.BufferMilliseconds * AudioMixer.SampleRate / 1000 * 2 * sizeof(float), ServerDefault, ServerDefault, ServerDefault);
        // Both names are shown by the desktop's volume control.
        var connection = Connect(null, AppInfo.ProductName, PlaybackDirection, null, AppInfo.ProductName, &format, null, &bufferSizes, null);
        return connection == 0 ? null : new PulseAudioOutput(connection);
    }

    public bool Play(ReadOnlySpan<float> stereo)
    {
        fixed (float* samples = stereo)
            return Write(connection, samples, (nuint)stereo.Length * sizeof(float), null) >= 0;
    }

    public void Dispose() => Disconnect(connection);

    [LibraryImport(LibraryName, EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint Connect(string? server, string program, int direction, string? device, string streamName, Format* format, void* channelMap, BufferSizes* bufferSizes, int* error);

    [LibraryImport(LibraryName, EntryPoint = "pa_simple_write")]
    private static partial int Write(nint connection, float* samples, nuint bytes, int* error);

    [LibraryImport(LibraryName, EntryPoint = "pa_simple_free")]
    private static partial void Disconnect(nint connection);

    private readonly record struct Format(int Samples, uint Rate, byte Channels);

    /// <summary>Sizes of the server's buffer, in bytes.</summary>
    private readonly record struct BufferSizes(uint MaxLength, uint TargetLength, uint StartThreshold, uint MinRequest, uint RecordingFragment);
}
