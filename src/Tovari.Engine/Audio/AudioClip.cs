namespace Tovari.Engine;

/// <summary>
/// A sound. It may be played at once after loading began: what plays it waits for the samples. A clip that can't be read says
/// so once in the log and is silent.
/// </summary>
public sealed class AudioClip : EngineObject
{
    /// <summary>An Ogg file tells with this comment how many takes of a sound it holds, and how many frames each has.</summary>
    public const string TakesTag = "TAKES";

    /// <summary>The frames after which it begins anew without a gap.</summary>
    public const string LoopTag = "LOOP";

    private volatile AudioData? data;
    private int starts;

    /// <summary>Has nothing to play yet.</summary>
    internal AudioClip(string name) => Name = name;

    /// <summary>A sound from interleaved samples, -1 to 1.</summary>
    public AudioClip(string name, float[] samples, int channels, int sampleRate) : this(name)
        => data = new AudioData(AudioData.Pack(samples), channels, sampleRate);

    public override string Name { get; set; }

    public bool IsLoaded => data != null;

    /// <summary>Exact length in seconds, 0 until loaded. All takes are equally long.</summary>
    public double Length => data == null ? 0 : (double)data.Frames / data.SampleRate;

    internal AudioData? Data => data;

    /// <summary>Counts the starts, so that the takes are heard in turn.</summary>
    internal int CountStart() => Interlocked.Increment(ref starts) - 1;

    /// <summary>Decodes WAV or Ogg Vorbis in the background.</summary>
    public static AudioClip Load(string name, byte[] file)
    {
        var clip = new AudioClip(name);
        ThreadPool.QueueUserWorkItem(_ => clip.Decode(file));
        return clip;
    }

    /// <summary>The stand-in for a missing sound.</summary>
    public static AudioClip Silence(string name) => new(name, [], 1, AudioMixer.SampleRate);

    private void Decode(byte[] file)
    {
        try
        {
            data = AudioDecoder.Decode(file);
        }
        catch (Exception error)
        {
            DebugLog.Remark($"{Name} can't be played: {error.Message}");
            data = new AudioData([], 1, AudioMixer.SampleRate);
        }
    }
}
