namespace Tovari.Engine;

/// <summary>
/// Interleaved samples, as 16-bit integers to save memory. Long Ogg clips have no samples here: each voice decodes <see cref="FileBytes"/> while it
/// plays.
/// </summary>
/// <param name="Takes">Number of equally long variants of the sound, one after the other. Each start plays the next one.</param>
internal sealed record AudioData(short[] Samples, int Channels, int SampleRate, int Takes = 1)
{
    /// <summary>The integer that represents the sample value 1.</summary>
    public const float FullScale = short.MaxValue;

    private AudioStreamReader? readerForFirstPlay;

    /// <summary>Number of samples per channel in one take.</summary>
    public int FrameCount { get; private init; } = Samples.Length / Channels / Takes;

    public byte[]? FileBytes { get; private init; }

    /// <summary>
    /// Creates the data of a long Ogg clip, which is decoded while it plays. Only its beginning is decoded immediately, so that the audio thread
    /// needn't do it when the clip is first played.
    /// </summary>
    public static AudioData CreateStreamed(byte[] file, int channels, int sampleRate, int frames)
        => new([], channels, sampleRate) { FrameCount = frames, FileBytes = file, readerForFirstPlay = new AudioStreamReader(file, frames) };

    /// <param name="samples">From -1 to 1.</param>
    public static short[] ToInt16Samples(ReadOnlySpan<float> samples)
    {
        var packed = new short[samples.Length];
        ToInt16Samples(samples, packed);
        return packed;
    }

    public static void ToInt16Samples(ReadOnlySpan<float> samples, Span<short> packed)
    {
        for (var i = 0; i < samples.Length; i++)
            packed[i] = (short)MathF.Round(Math.Clamp(samples[i], -1, 1) * FullScale);
    }

    public AudioStreamReader OpenReader() => Interlocked.Exchange(ref readerForFirstPlay, null) ?? new AudioStreamReader(FileBytes!, FrameCount);
}
