namespace Tovari.Engine;

/// <summary>Interleaved samples, -1 to 1.</summary>
internal sealed record AudioData(float[] Samples, int Channels, int SampleRate)
{
    public int Frames { get; } = Samples.Length / Channels;
}
