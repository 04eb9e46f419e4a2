using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Tovari.Content;

/// <summary>The reverberation of a room: eight delay lines whose outputs are mixed and fed back to all of them (a feedback delay network).</summary>
internal sealed class Reverberation
{
    private const int DelayLineCount = 8;

    /// <summary>The delays vary by up to this number of samples. Constant delays would make long tones sound metallic.</summary>
    private const int MaxDelayVariation = 8;

    /// <summary>How much the walls dampen high frequencies at each reflection, from 0 to 1.</summary>
    private const float Damping = 0.35f;

    /// <summary>Maximum number of samples that are processed together.</summary>
    private const int Step = 64;

    /// <summary>Number of samples that the buffer stores for each delay line. The samples of the delay lines are interleaved.</summary>
    private const int BufferLength = 4096;

    /// <summary>The lengths of the delay lines, in samples. With common divisors, the room would emphasize single frequencies.</summary>
    private static readonly int[] delays = [1153, 1399, 1667, 1949, 2251, 2579, 2903, 3271];

    /// <summary>Delays of the echoes that rough walls add on the left, in samples.</summary>
    private static readonly int[] echoDelays = [113, 229, 347, 521];

    /// <summary>Oscillations of each delay during the recording. Whole numbers, so that a loop ends with the delays that it starts with.</summary>
    private static readonly Vector256<float> variationSpeeds = Vector256.Create(17f, 20, 23, 26, 29, 32, 35, 38);

    // The delay lines 0, 2, 4 and 6 belong to the left channel, the others to the right one.
    private static readonly Vector256<float> leftInputWeights = Vector256.Create(1f, 0, 1, 0, 1, 0, 1, 0);
    private static readonly Vector256<float> leftOutputWeights = Vector256.Create(0.5f, 0, -0.5f, 0, 0.5f, 0, -0.5f, 0);
    private static readonly Vector256<float> rightOutputWeights = Vector256.Create(0, 0.5f, 0, -0.5f, 0, 0.5f, 0, -0.5f);

    private readonly float[] buffer = new float[BufferLength * DelayLineCount];

    /// <summary>Factors for the volume at each pass through a delay line. After the duration of the reverberation, a thousandth remains.</summary>
    private readonly Vector256<float> feedbackFactors;

    private readonly EchoFilter[] leftEchoes = [.. echoDelays.Select(static length => new EchoFilter(length))];

    /// <summary>The delays are longer than on the left, so that the two channels differ.</summary>
    private readonly EchoFilter[] rightEchoes = [.. echoDelays.Select(static length => new EchoFilter(length + 37))];

    /// <summary>The latest sample from each delay line, with dampened high frequencies.</summary>
    private Vector256<float> dampedSamples;

    private int sampleIndex;

    /// <param name="seconds">Time until the reverberation is inaudible.</param>
    private Reverberation(float seconds)
        => feedbackFactors = Vector256.Create([.. delays.Select(length => MathF.Pow(0.001f, length / (seconds * Recording.Rate)))]);

    /// <summary>Replaces a recording by its reverberation. In a loop, the end reverberates at the start.</summary>
    public static Recording ReplaceByReverberation(Recording recording, float seconds)
    {
        var (frames, left, right) = (recording.FrameCount, recording.Channels[0], recording.Channels[^1]);
        var room = new Reverberation(seconds);
        Span<float> leftBuffer = stackalloc float[Step], rightBuffer = stackalloc float[Step];
        var start = recording.IsLoop ? -Math.Min((int)(seconds * Recording.Rate), frames) : 0;
        for (int i = start, count; i < frames; i += count)
        {
            count = Math.Min(Step, (i < 0 ? 0 : frames) - i);
            var at = i < 0 ? i + frames : i;
            var leftSamples = leftBuffer[..count];
            var rightSamples = rightBuffer[..count];
            left.AsSpan(at, count).CopyTo(leftSamples);
            right.AsSpan(at, count).CopyTo(rightSamples);
            room.Process(leftSamples, rightSamples, (float)((double)i / frames), (float)((double)(i + count) / frames));
            if (i < 0)
                continue;
            for (var j = 0; left == right && j < count; j++)
                leftSamples[j] = rightSamples[j] = (leftSamples[j] + rightSamples[j]) / 2;
            leftSamples.CopyTo(left.AsSpan(at));
            rightSamples.CopyTo(right.AsSpan(at));
        }
        return recording;
    }

    /// <param name="position">
    /// Position in the recording, from 0 to 1; negative while the end of a loop is processed before its start. The delays depend on it, so that loops
    /// have no seam.
    /// </param>
    /// <param name="nextPosition">The position after these samples.</param>
    private void Process(Span<float> left, Span<float> right, float position, float nextPosition)
    {
        foreach (var filter in leftEchoes)
            filter.Process(left);
        foreach (var filter in rightEchoes)
            filter.Process(right);
        var variation = GetDelayVariation(position);
        var wholeSamples = Vector256.Floor(variation);
        var (part, drift) = (variation - wholeSamples, (GetDelayVariation(nextPosition) - variation) / left.Length);
        Span<int> positions = stackalloc int[DelayLineCount];
        for (var i = 0; i < DelayLineCount; i++)
            positions[i] = (sampleIndex - delays[i] - (int)wholeSamples[i]) * DelayLineCount + i;
        var sounds = buffer.AsSpan();
        for (var i = 0; i < left.Length; i++, sampleIndex++, part += drift)
        {
            var sample = Read(sounds, positions, i * DelayLineCount);
            sample += (Read(sounds, positions, (i - 1) * DelayLineCount) - sample) * part;
            dampedSamples = sample + (dampedSamples - sample) * Damping;
            var back = dampedSamples * feedbackFactors;
            var input = Vector256.Create(right[i]) + (left[i] - right[i]) * leftInputWeights + back - Vector256.Create(Vector256.Sum(back) * (2f / DelayLineCount));
            input.CopyTo(sounds[(sampleIndex % BufferLength * DelayLineCount)..]);
            (left[i], right[i]) = (Vector256.Dot(back, leftOutputWeights), Vector256.Dot(back, rightOutputWeights));
        }
    }

    private static Vector256<float> Read(Span<float> sounds, Span<int> positions, int offset)
    {
        const int Last = BufferLength * DelayLineCount - 1;
        return Vector256.Create(
            sounds[positions[0] + offset & Last], sounds[positions[1] + offset & Last], sounds[positions[2] + offset & Last], sounds[positions[3] + offset & Last],
            sounds[positions[4] + offset & Last], sounds[positions[5] + offset & Last], sounds[positions[6] + offset & Last], sounds[positions[7] + offset & Last]);
    }

    /// <summary>Returns how many samples longer each delay is at a position. The curve resembles a sine and is much faster to compute.</summary>
    private static Vector256<float> GetDelayVariation(float position)
    {
        var x = variationSpeeds * position;
        x = (x - Vector256.Floor(x)) * 2 - Vector256<float>.One;
        return (Vector256<float>.One + 4 * x * (Vector256<float>.One - Vector256.Abs(x))) * (MaxDelayVariation / 2f);
    }

    /// <summary>An all-pass filter, which adds echoes without emphasizing single frequencies.</summary>
    private sealed class EchoFilter(int length)
    {
        private const float Feedback = 0.6f;

        private readonly float[] line = new float[length];
        private int at;

        /// <param name="sound">The samples, which are filtered in place.</param>
        public void Process(Span<float> sound)
        {
            while (sound.Length > 0)
            {
                var delayed = line.AsSpan(at, Math.Min(sound.Length, length - at));
                var wide = MemoryMarshal.Cast<float, Vector<float>>(delayed);
                var wideSound = MemoryMarshal.Cast<float, Vector<float>>(sound[..delayed.Length]);
                for (var i = 0; i < wide.Length; i++)
                {
                    var reflected = wideSound[i] - wide[i] * Feedback;
                    (wideSound[i], wide[i]) = (wide[i] + reflected * Feedback, reflected);
                }
                for (var i = wide.Length * Vector<float>.Count; i < delayed.Length; i++)
                {
                    var reflected = sound[i] - delayed[i] * Feedback;
                    (sound[i], delayed[i]) = (delayed[i] + reflected * Feedback, reflected);
                }
                at = (at + delayed.Length) % length;
                sound = sound[delayed.Length..];
            }
        }
    }
}
