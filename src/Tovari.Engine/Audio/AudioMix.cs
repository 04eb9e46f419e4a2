using System.Globalization;
using System.Xml;
using System.Xml.Linq;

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
    private readonly List<AudioGroup> groups = [];
    private readonly Dictionary<string, AudioSnapshot> snapshots = new(StringComparer.Ordinal);

    private IReadOnlyDictionary<AudioGroup, float> from = new Dictionary<AudioGroup, float>();
    private AudioSnapshot? target;
    private double fadeSeconds;
    private double faded;

    public IReadOnlyList<AudioGroup> Groups => groups;

    public static AudioMix Parse(string text, string file = "")
    {
        var mix = new AudioMix();
        var root = XDocument.Parse(text, LoadOptions.SetLineInfo).Root!;
        foreach (var element in root.Elements("group"))
            mix.AddGroup(element, null, file);
        foreach (var element in root.Elements("snapshot"))
        {
            var volumes = new Dictionary<AudioGroup, float>();
            foreach (var volume in element.Elements("volume"))
            {
                var group = mix.FindGroup(Read(volume, "group", file)) ?? throw Error(volume, file, "there is no such group");
                if (!float.TryParse(Read(volume, "is", file), CultureInfo.InvariantCulture, out var value))
                    throw Error(volume, file, "\"is\" is no number");
                volumes[group] = value;
            }
            var name = Read(element, "name", file);
            mix.snapshots[name] = new AudioSnapshot(name, volumes);
        }
        return mix;
    }

    /// <summary>The first group whose path contains the text.</summary>
    public AudioGroup? FindGroup(string path) => groups.Find(g => g.Path.Contains(path, StringComparison.Ordinal));

    public AudioSnapshot? FindSnapshot(string name) => snapshots.GetValueOrDefault(name);

    /// <summary>Fades all groups to the snapshot's volumes in so many real seconds.</summary>
    public void TransitionTo(AudioSnapshot snapshot, float seconds)
    {
        lock (groups)
        {
            from = groups.ToDictionary(g => g, g => g.Volume);
            (target, fadeSeconds, faded) = (snapshot, seconds, 0);
            if (seconds <= 0)
                Advance(0);
        }
    }

    internal void Advance(double seconds)
    {
        lock (groups)
        {
            if (target == null)
                return;
            faded += seconds;
            var t = fadeSeconds <= 0 ? 1 : (float)Math.Min(faded / fadeSeconds, 1);
            foreach (var group in groups)
                group.Volume = from[group] + (target.Volumes.GetValueOrDefault(group, 1) - from[group]) * t;
            if (t >= 1)
                target = null;
        }
    }

    private void AddGroup(XElement element, AudioGroup? parent, string file)
    {
        var group = new AudioGroup(Read(element, "name", file), parent);
        groups.Add(group);
        foreach (var child in element.Elements("group"))
            AddGroup(child, group, file);
    }

    private static string Read(XElement element, string attribute, string file)
        => element.Attribute(attribute)?.Value ?? throw Error(element, file, $"<{element.Name}> lacks \"{attribute}\"");

    private static FormatException Error(XElement element, string file, string text)
        => new($"{file}({((IXmlLineInfo)element).LineNumber}): {text}");
}
