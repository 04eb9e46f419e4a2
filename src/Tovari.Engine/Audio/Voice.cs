namespace Tovari.Engine;

/// <summary>One playback of a clip: either the source's <see cref="AudioSource.Clip"/> or a one-shot.</summary>
/// <param name="startsInMiddle">Whether the voice starts in the middle of the clip and must be faded in.</param>
internal sealed class Voice(AudioSourceState source, AudioClip clip, float scale, long startsAt, bool isOneShot, bool startsInMiddle)
{
    /// <summary>Change of the volume per audio frame during the short fades, which take 5 milliseconds.</summary>
    private const float FadePerFrame = 1 / (AudioMixer.SampleRate * 0.005f);

    /// <summary>The number 1 as a fixed-point number whose lower 32 bits are the fraction.</summary>
    private const double FixedPointOne = 1L << 32;

    private readonly int startIndex = clip.GetNextStartIndex();

    /// <summary>Decodes a long Ogg clip while it plays. Null for clips that are completely in memory.</summary>
    private AudioStreamReader? reader;

    /// <summary>Volume reached so far, without the short fades. Negative until the source's volume is first read.</summary>
    private float currentVolume = -1;

    /// <summary>Volume of the short fades that prevent clicks: when the voice starts in the middle of the clip, and when it is stopped.</summary>
    private float fadeVolume = startsInMiddle ? 0 : 1;

    private bool isFadingOut;

    /// <summary>In frames of the clip.</summary>
    private double position;

    /// <summary>Position to start from once the clip is decoded, in seconds; negative for none.</summary>
    private double pendingSeekSeconds = -1;

    public AudioSourceState Source => source;

    public AudioClip Clip => clip;

    public bool IsOneShot => isOneShot;

    public bool IsOver { get; private set; }

    public bool IsPlaying => !IsOver && !isFadingOut;

    /// <summary>Position in the clip. Can be set before the clip is decoded.</summary>
    public double PositionSeconds
    {
        get => clip.Data is { } data && pendingSeekSeconds < 0 ? position / data.SampleRate : Math.Max(pendingSeekSeconds, 0);
        set => pendingSeekSeconds = Math.Max(value, 0);
    }

    /// <summary>Ends the voice after a short fade, or immediately if it hasn't started yet.</summary>
    public void FadeOut(long clock)
    {
        isFadingOut = true;
        IsOver |= startsAt > clock || currentVolume < 0;
    }

    /// <summary>Adds the next frames to the buffer. If the length of the buffer is 0, only the position advances.</summary>
    public void Render(long clock, int frames, Span<float> stereo)
    {
        if (IsOver || clip.Data is not { } data)
            return;
        var framesBeforeStart = (int)Math.Clamp(startsAt - clock, 0, frames);
        var loop = source.Loop && !isOneShot;
        if (data.FrameCount == 0)
        {
            IsOver = true;
            return;
        }
        if (pendingSeekSeconds >= 0)
            (position, pendingSeekSeconds) = (Math.Min(pendingSeekSeconds * data.SampleRate, data.FrameCount - 1), -1);

        var step = (double)data.SampleRate / AudioMixer.SampleRate * source.Pitch;
        if (stereo.IsEmpty)
        {
            position += step * (frames - framesBeforeStart);
            Wrap(data, loop);
            IsOver |= isFadingOut;
            return;
        }

        var target = source.EffectiveVolume * scale;
        // A voice starts with its target volume. Later changes are spread over the frames of one call.
        if (currentVolume < 0)
            currentVolume = target;
        var volumeStep = (target - currentVolume) / frames;
        for (var i = framesBeforeStart; i < frames && !IsOver;)
            i += Mix(data, loop, step, volumeStep, stereo[(2 * i)..]);
        currentVolume = target;
    }

    /// <summary>Adds frames up to the end of the buffer or of the available samples. Returns their number.</summary>
    private int Mix(AudioData data, bool loop, double step, float volumeStep, Span<float> stereo)
    {
        var (channels, volume) = (data.Channels, currentVolume);
        var offsetToRightSample = channels > 1 ? 1 : 0;
        var (samples, first, last) = GetSamples(data);
        // Each frame is interpolated with the next one. The last one is interpolated with the first if the clip loops and is completely in memory,
        // otherwise with itself.
        var hasNextFrame = position < last;
        var frameCount = hasNextFrame ? (int)Math.Min(stereo.Length / 2, Math.Ceiling((last - position) / step)) : 1;
        var offsetToNextFrame = hasNextFrame ? channels : loop && reader == null ? -last * channels : 0;
        // Fixed-point numbers: whole frames in the upper half, the fraction in the lower.
        var (fixedPosition, fixedStep) = ((long)(position * FixedPointOne), (long)(step * FixedPointOne));
        var fadeStep = isFadingOut ? -FadePerFrame : fadeVolume < 1 ? FadePerFrame : 0;
        for (var i = 0; i < frameCount; i++)
        {
            var t = (uint)fixedPosition * (float)(1 / FixedPointOne);
            var at = ((int)(fixedPosition >> 32) - first) * channels;
            volume += volumeStep;
            if (fadeStep != 0 && (fadeVolume = Math.Min(fadeVolume + fadeStep, 1)) <= 0)
            {
                IsOver = true;
                return frameCount;
            }
            var loudness = volume * fadeVolume / AudioData.FullScale;
            stereo[2 * i] += (samples[at] + (samples[at + offsetToNextFrame] - samples[at]) * t) * loudness;
            at += offsetToRightSample;
            stereo[2 * i + 1] += (samples[at] + (samples[at + offsetToNextFrame] - samples[at]) * t) * loudness;
            fixedPosition += fixedStep;
        }
        (position, currentVolume) = (position + frameCount * step, volume);
        Wrap(data, loop);
        return frameCount;
    }

    /// <summary>
    /// Returns decoded samples around the position, the index of their first frame, and the index of the last frame that can be played from them.
    /// Frames are counted from the start of the current take (variant of the sound), so the first index is negative if other takes come before it.
    /// </summary>
    private (short[] Samples, int FirstFrame, int LastFrame) GetSamples(AudioData data)
    {
        if (data.FileBytes == null)
            return (data.Samples, -(startIndex % data.Takes) * data.FrameCount, data.FrameCount - 1);
        reader ??= data.OpenReader();
        reader.MoveTo((int)position);
        return (reader.Samples, reader.FirstFrame, reader.LastFrame);
    }

    private void Wrap(AudioData data, bool loop)
    {
        if (position < data.FrameCount)
            return;
        if (loop)
            position %= data.FrameCount;
        else
            IsOver = true;
    }
}
