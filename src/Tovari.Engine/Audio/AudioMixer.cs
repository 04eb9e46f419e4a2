namespace Tovari.Engine;

/// <summary>
/// Mixes all voices to stereo. Its clock counts the audio frames so far, and sounds can be scheduled for an exact time on this clock.
/// <see cref="AudioDevice"/> requests the frames from its own thread; without a device, <see cref="Sound"/> advances the clock.
/// </summary>
public sealed class AudioMixer
{
    public const int SampleRate = 48000;

    /// <summary>Number of audio frames after which the volumes are read again.</summary>
    private const int FramesPerBlock = 256;

    /// <summary>If a sound is started late by at most this many frames, the missed part is skipped, so that the rest plays on time.</summary>
    private const int MaxSkippedFrames = SampleRate / 20;

    private readonly Lock gate = new();
    private readonly List<Voice> voices = [];
    private long clock;

    /// <summary>Seconds of sound rendered or skipped so far.</summary>
    public double Now
    {
        get
        {
            lock (gate)
                return (double)clock / SampleRate;
        }
    }

    /// <summary>
    /// The mix whose fades are advanced. It can be replaced while sounds play: sources keep their old group, with its current volume, until they are
    /// assigned to a new one.
    /// </summary>
    public AudioMix? Mix { get; set; }

    /// <summary>Fills the buffer with the next frames, left and right samples in turn.</summary>
    public void Render(Span<float> stereo)
    {
        stereo.Clear();
        lock (gate)
        {
            for (var at = 0; at < stereo.Length; at += 2 * FramesPerBlock)
                RenderBlock(Math.Min(FramesPerBlock, (stereo.Length - at) / 2), stereo.Slice(at, Math.Min(2 * FramesPerBlock, stereo.Length - at)));
        }
        foreach (ref var sample in stereo)
            sample = Math.Clamp(sample, -1, 1);
    }

    /// <summary>Advances all sounds without mixing them.</summary>
    public void Skip(double seconds)
    {
        lock (gate)
        {
            var until = clock + (long)Math.Round(seconds * SampleRate);
            while (clock < until)
                RenderBlock((int)Math.Min(until - clock, SampleRate / 10), []);
        }
    }

    internal Voice Start(AudioSourceState source, AudioClip clip, float scale, double at, bool isOneShot, double from = 0)
    {
        lock (gate)
        {
            var (start, startsInMiddle) = ((long)Math.Round(at * SampleRate), from > 0);
            // The clock may have passed the planned start, as it runs on another thread. Skips the missed part: an intro that ends late would overlap
            // the loop that is scheduled after it.
            if (start > 0 && clock > start && clock - start <= MaxSkippedFrames)
                from += (double)(clock - start) / SampleRate * source.Pitch;
            var voice = new Voice(source, clip, scale, Math.Max(clock, start), isOneShot, startsInMiddle) { PositionSeconds = from };
            voices.Add(voice);
            return voice;
        }
    }

    internal void Stop(AudioSourceState source, bool oneShotsToo)
    {
        lock (gate)
        {
            foreach (var voice in voices)
            {
                if (voice.Source == source && (oneShotsToo || !voice.IsOneShot))
                    voice.FadeOut(clock);
            }
        }
    }

    internal bool IsPlaying(AudioSourceState source)
    {
        lock (gate)
            return voices.Exists(v => v.Source == source && v.IsPlaying);
    }

    internal double GetPosition(Voice voice)
    {
        lock (gate)
            return voice.IsPlaying ? voice.PositionSeconds : 0;
    }

    /// <summary>Includes muted voices and those that are scheduled for later.</summary>
    internal List<Voice> GetPlayingVoices()
    {
        lock (gate)
            return voices.FindAll(static v => v.IsPlaying);
    }

    private void RenderBlock(int frames, Span<float> stereo)
    {
        Mix?.AdvanceFade((double)frames / SampleRate);
        foreach (var voice in voices)
            voice.Render(clock, frames, stereo);
        clock += frames;
        voices.RemoveAll(static v => v.IsOver);
    }
}
