using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovari.Content;

/// <summary>The samples that sounds are mixed into. In a loop, sounds that reach beyond the end continue at the start.</summary>
public sealed class Recording
{
    /// <summary>Samples per second in each channel.</summary>
    public const int Rate = 48000;

    /// <summary>The greatest inaudible amplitude, relative to the loudest moment.</summary>
    private const float InaudibleLevel = 0.006f;

    /// <summary>Length of the fade-out of a trimmed recording, as a fraction of the recording's length.</summary>
    private const float FadeOutShare = 0.25f;

    public Recording(float seconds, bool isLoop, int channels = 2)
    {
        var frames = Math.Max((int)MathF.Round(seconds * Rate), 1);
        IsLoop = isLoop;
        Channels = new float[channels][];
        for (var i = 0; i < channels; i++)
        {
            // Writes to the new memory before anything reads it, because reading first costs a second page fault.
            Channels[i] = new float[frames];
            Array.Clear(Channels[i]);
        }
    }

    /// <summary>The left and right channel, or a single one.</summary>
    public float[][] Channels { get; }

    /// <summary>The number of samples in each channel.</summary>
    public int FrameCount => Channels[0].Length;

    public bool IsLoop { get; }

    public float Peak => Channels.Max(static samples => Math.Max(samples.Max(), -samples.Min()));

    /// <summary>The mean volume (RMS) of the loudest tenth of a second.</summary>
    public float Loudness
    {
        get
        {
            const int Part = Rate / 10;
            var loudest = 0.0;
            for (var at = 0; at < FrameCount; at += Part / 2)
                loudest = Math.Max(loudest, Channels.Average(samples => SumSquares(samples.AsSpan(at, Math.Min(Part, FrameCount - at)))) / Part);
            return MathF.Sqrt((float)loudest);
        }
    }

    /// <param name="start">In seconds.</param>
    /// <param name="pan">From -1 (left) to 1 (right).</param>
    internal void Add(ReadOnlySpan<float> sound, double start, float volume, float pan)
    {
        var first = (int)Math.Round(start * Rate) % FrameCount;
        if (first < 0)
            first = IsLoop ? first + FrameCount : 0;
        var frameCount = IsLoop ? sound.Length : Math.Min(sound.Length, FrameCount - first);
        for (var channel = 0; channel < Channels.Length; channel++)
        {
            var side = Channels.Length == 1 ? 0 : channel == 0 ? -pan : pan;
            var (samples, share, at) = (Channels[channel], volume * MathF.Sqrt(1 + Math.Clamp(side, -1, 1)), first);
            for (int from = 0, count; from < frameCount; from += count, at = 0)
            {
                count = Math.Min(frameCount - from, samples.Length - at);
                Add(samples.AsSpan(at, count), sound.Slice(from, count), share);
            }
        }
    }

    internal Recording Copy()
    {
        var copy = new Recording((float)FrameCount / Rate, IsLoop, Channels.Length);
        copy.Add(this, 1);
        return copy;
    }

    internal void Add(Recording other, float volume)
    {
        for (var channel = 0; channel < Channels.Length; channel++)
            Add(Channels[channel], other.Channels[channel], volume);
    }

    private static void Add(Span<float> samples, ReadOnlySpan<float> more, float volume)
    {
        var wide = MemoryMarshal.Cast<float, Vector<float>>(samples);
        var wideMore = MemoryMarshal.Cast<float, Vector<float>>(more);
        for (var i = 0; i < wide.Length; i++)
            wide[i] += wideMore[i] * volume;
        for (var i = wide.Length * Vector<float>.Count; i < samples.Length; i++)
            samples[i] += more[i] * volume;
    }

    /// <summary>Compresses the loudest peaks, because they would otherwise determine the volume of the whole sound.</summary>
    /// <param name="peakFactor">The highest allowed amplitude, as a multiple of the loudness.</param>
    internal void CompressPeaks(float peakFactor)
    {
        var limit = Loudness * peakFactor;
        if (limit == 0 || Peak < limit * 0.7f)
            return;
        foreach (var samples in Channels)
        {
            for (var i = 0; i < samples.Length; i++)
                samples[i] = limit * MathF.Tanh(samples[i] / limit);
        }
    }

    /// <summary>Returns the number of frames until the sound is inaudible.</summary>
    internal int FindAudibleEnd()
    {
        var threshold = Peak * InaudibleLevel;
        return Channels.Max(samples => Array.FindLastIndex(samples, sample => MathF.Abs(sample) > threshold)) + 1;
    }

    /// <summary>Returns the beginning of the recording, which fades out at the new end.</summary>
    internal Recording Trim(int frames)
    {
        var beginning = new Recording((float)frames / Rate, IsLoop, Channels.Length);
        for (var channel = 0; channel < Channels.Length; channel++)
        {
            for (var i = 0; i < beginning.FrameCount; i++)
                beginning.Channels[channel][i] = Channels[channel][i] * Math.Min((beginning.FrameCount - 1f - i) / (beginning.FrameCount * FadeOutShare), 1);
        }
        return beginning;
    }

    /// <summary>Returns the recording with another speed and pitch.</summary>
    internal Recording WithSpeed(float speed)
    {
        var faster = new Recording(FrameCount / speed / Rate, IsLoop, Channels.Length);
        for (var channel = 0; channel < Channels.Length; channel++)
        {
            var (from, to) = (Channels[channel], faster.Channels[channel]);
            for (var i = 0; i < to.Length; i++)
            {
                var place = i * (double)speed;
                var at = Math.Min((int)place, FrameCount - 1);
                to[i] = from[at] + (from[at + 1 < FrameCount ? at + 1 : IsLoop ? 0 : at] - from[at]) * (float)(place - at);
            }
        }
        return faster;
    }

    /// <summary>Scales the recording so that its highest amplitude has the given value.</summary>
    internal void Normalize(float volume)
    {
        var scale = volume / Math.Max(Peak, 1e-6f);
        foreach (var samples in Channels)
        {
            for (var i = 0; i < samples.Length; i++)
                samples[i] *= scale;
        }
    }

    private static double SumSquares(ReadOnlySpan<float> samples)
    {
        var sum = 0.0;
        foreach (var sample in samples)
            sum += sample * sample;
        return sum;
    }
}
