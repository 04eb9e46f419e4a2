using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// The desktop's sound server: PulseAudio, or PipeWire with the same protocol. Switches automatically when the player selects another device.
/// </summary>
internal sealed unsafe partial class PulseAudioOutput : ISoundOutput
{
    private const string Library = "libpulse-simple.so.0";
    private const int Playback = 1;
    private const int Float32 = 5;

    /// <summary>The server selects the value.</summary>
    private const uint Usual = uint.MaxValue;

    private readonly nint line;

    private PulseAudioOutput(nint line) => this.line = line;

    /// <summary>Returns null if no server answers.</summary>
    public static PulseAudioOutput? Open()
    {
        if (!NativeLibrary.TryLoad(Library, out _))
            return null;
        var format = new Format(Float32, AudioMixer.SampleRate, 2);
        var room = new Room(Usual, AudioDevice.Reserve * AudioMixer.SampleRate / 1000 * 2 * sizeof(float), Usual, Usual, Usual);
        // Both names are shown by the desktop's volume control.
        var line = Connect(null, AppInfo.ProductName, Playback, null, AppInfo.ProductName, &format, null, &room, null);
        return line == 0 ? null : new PulseAudioOutput(line);
    }

    public bool Play(ReadOnlySpan<float> stereo)
    {
        fixed (float* samples = stereo)
            return Write(line, samples, (nuint)stereo.Length * sizeof(float), null) >= 0;
    }

    public void Dispose() => Free(line);

    [LibraryImport(Library, EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint Connect(string? server, string program, int direction, string? device, string name, Format* format, void* places, Room* room, int* error);

    [LibraryImport(Library, EntryPoint = "pa_simple_write")]
    private static partial int Write(nint line, float* samples, nuint bytes, int* error);

    [LibraryImport(Library, EntryPoint = "pa_simple_free")]
    private static partial void Free(nint line);

    private readonly record struct Format(int Samples, uint Rate, byte Channels);

    /// <summary>Sizes of the server's buffer, in bytes.</summary>
    private readonly record struct Room(uint Most, uint Wanted, uint BeforeStart, uint LeastRequest, uint Recorded);
}
