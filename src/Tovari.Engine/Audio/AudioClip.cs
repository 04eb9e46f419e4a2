namespace Tovari.Engine;

/// <summary>
/// A sound. It can be played while it is still loading, and then starts as soon as it is decoded. A damaged file is logged once and is silent.
/// </summary>
public sealed class AudioClip : EngineObject
{
    /// <summary>The Ogg tag that contains the number of takes (variants of the sound) and the frames of each, such as "3 12000".</summary>
    public const string TakesTag = "TAKES";

    /// <summary>The Ogg tag that contains the length of a repeating sound in frames. The rest of the file isn't played.</summary>
    public const string LoopTag = "LOOP";

    private volatile AudioData? data;
    private int startCount;

    /// <summary>Creates a clip that isn't decoded yet.</summary>
    internal AudioClip(string name) => Name = name;

    /// <summary>Creates a clip from interleaved samples between -1 and 1.</summary>
    public AudioClip(string name, float[] samples, int channels, int sampleRate) : this(name)
        => data = new AudioData(AudioData.ToInt16Samples(samples), channels, sampleRate);

    public override string Name { get; set; }

    public bool IsLoaded => data != null;

    /// <summary>Exact length in seconds, 0 until loaded. All variants of the sound are equally long.</summary>
    public double Length => data == null ? 0 : (double)data.FrameCount / data.SampleRate;

    internal AudioData? Data => data;

    /// <summary>Counts a start of the clip. Returns the number of earlier starts, which determines the variant of the sound that is played.</summary>
    internal int GetNextStartIndex() => Interlocked.Increment(ref startCount) - 1;

    /// <summary>Decodes WAV or Ogg Vorbis on a background thread.</summary>
    public static AudioClip Load(string name, byte[] file)
    {
        var clip = new AudioClip(name);
        ThreadPool.QueueUserWorkItem(_ => clip.Decode(file));
        return clip;
    }

    /// <summary>Creates the placeholder for a missing sound.</summary>
    public static AudioClip CreateSilent(string name) => new(name, [], 1, AudioMixer.SampleRate);

    private void Decode(byte[] file)
    {
        try
        {
            data = AudioDecoder.Decode(file);
        }
        catch (Exception error)
        {
            DebugLog.LogEngineWarning($"{Name} can't be decoded and stays silent: {error.Message}");
            data = new AudioData([], 1, AudioMixer.SampleRate);
        }
    }
}
