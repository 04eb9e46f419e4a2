namespace Tovari.Engine;

/// <summary>
/// Interleaved samples, half as large as those that are mixed. Of a long clip there is only the file, from which each voice reads
/// on its own.
/// </summary>
/// <param name="Takes">So many sounds lie behind each other, equally long. Each start plays the next.</param>
internal sealed record AudioData(short[] Samples, int Channels, int SampleRate, int Takes = 1)
{
    /// <summary>What a sample of 1 is stored as.</summary>
    public const float Full = short.MaxValue;

    private ClipReader? ready;

    /// <summary>Of one take.</summary>
    public int Frames { get; private init; } = Samples.Length / Channels / Takes;

    public byte[]? File { get; private init; }

    /// <summary>The first piece is there at once: the device, which asks for it, has no time to wait.</summary>
    public static AudioData Long(byte[] file, int channels, int sampleRate, int frames)
        => new([], channels, sampleRate) { Frames = frames, File = file, ready = new ClipReader(file, frames) };

    /// <param name="samples">-1 to 1.</param>
    public static short[] Pack(ReadOnlySpan<float> samples)
    {
        var packed = new short[samples.Length];
        Pack(samples, packed);
        return packed;
    }

    public static void Pack(ReadOnlySpan<float> samples, Span<short> packed)
    {
        for (var i = 0; i < samples.Length; i++)
            packed[i] = (short)MathF.Round(Math.Clamp(samples[i], -1, 1) * Full);
    }

    public ClipReader Open() => Interlocked.Exchange(ref ready, null) ?? new ClipReader(File!, Frames);
}
