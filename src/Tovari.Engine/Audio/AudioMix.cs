namespace Tovari.Engine;

/// <summary>
/// The groups and snapshots of a mixer, read from a text such as
/// <code>
/// &lt;mix&gt;
///   &lt;group name="Master"&gt; &lt;group name="Music"/&gt; &lt;group name="Effects"/&gt; &lt;/group&gt;
///   &lt;snapshot name="Battle"&gt; &lt;volume group="Music" is="0.6"/&gt; &lt;/snapshot&gt;
/// &lt;/mix&gt;
/// </code>
/// </summary>
public sealed class AudioMix
{
    private readonly Lock gate = new();
    private readonly IReadOnlyDictionary<string, AudioSnapshot> snapshots;

    private IReadOnlyDictionary<AudioGroup, float> startVolumes = new Dictionary<AudioGroup, float>();
    private AudioSnapshot? target;
    private double fadeSeconds;
    private double elapsedFadeSeconds;

    internal AudioMix(IReadOnlyList<AudioGroup> groups, IReadOnlyDictionary<string, AudioSnapshot> snapshots)
        => (Groups, this.snapshots) = (groups, snapshots);

    public IReadOnlyList<AudioGroup> Groups { get; }

    /// <summary>Throws a <see cref="ContentException"/> with file and line for a mistake.</summary>
    public static AudioMix Parse(string text, string file = "") => AudioMixReader.Read(SourceReader.Read(file, text));

    /// <summary>Returns the first group whose path contains the text.</summary>
    public AudioGroup? FindGroup(string path) => Groups.FirstOrDefault(g => g.Path.Contains(path, StringComparison.Ordinal));

    public AudioSnapshot? FindSnapshot(string name) => snapshots.GetValueOrDefault(name);

    /// <summary>Fades all groups to the volumes of a snapshot. Groups that it doesn't contain fade to 1. The time is in real seconds.</summary>
    public void TransitionTo(AudioSnapshot snapshot, float seconds)
    {
        lock (gate)
        {
            startVolumes = Groups.ToDictionary(g => g, g => g.Volume);
            (target, fadeSeconds, elapsedFadeSeconds) = (snapshot, seconds, 0);
            if (seconds <= 0)
                AdvanceFade(0);
        }
    }

    internal void AdvanceFade(double seconds)
    {
        lock (gate)
        {
            if (target == null)
                return;
            elapsedFadeSeconds += seconds;
            var t = fadeSeconds <= 0 ? 1 : (float)Math.Min(elapsedFadeSeconds / fadeSeconds, 1);
            foreach (var group in Groups)
                group.Volume = startVolumes[group] + (target.Volumes.GetValueOrDefault(group, 1) - startVolumes[group]) * t;
            if (t >= 1)
                target = null;
        }
    }
}
