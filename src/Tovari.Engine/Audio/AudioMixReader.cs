/*
 * Builds a mix in one pass over the parsed elements, in document order. Read passes the top-level
 * elements to AddGroup or AddSnapshot, which fill the collections of one reader. A snapshot
 * searches the groups collected so far, so its groups must come before it. The first mistake ends
 * the reading with a ContentException.
 */
using System.Globalization;

namespace Tovari.Engine;

/// <summary>Reads the text of an <see cref="AudioMix"/>.</summary>
internal sealed class AudioMixReader
{
    private readonly List<AudioGroup> groups = [];
    private readonly Dictionary<string, AudioSnapshot> snapshots = new(StringComparer.Ordinal);

    public static AudioMix Read(SourceElement mix)
    {
        CheckName(mix, "mix");
        var reader = new AudioMixReader();
        foreach (var element in mix.Children)
        {
            // Elements with unknown names go to AddGroup too, whose name check rejects them.
            if (element.Name == "snapshot")
                reader.AddSnapshot(element);
            else
                reader.AddGroup(element, null);
        }
        return new AudioMix(reader.groups, reader.snapshots);
    }

    private void AddGroup(SourceElement element, AudioGroup? parent)
    {
        CheckName(element, "group");
        var group = new AudioGroup(Get(element, "name"), parent);
        // Added before its children, so that a search for "Master" meets "Master" before
        // "Master/Music", which contains the text too.
        groups.Add(group);
        foreach (var child in element.Children)
            AddGroup(child, group);
    }

    private void AddSnapshot(SourceElement element)
    {
        var volumes = new Dictionary<AudioGroup, float>();
        foreach (var volume in element.Children)
        {
            CheckName(volume, "volume");
            var path = Get(volume, "group");
            // Part of a path is enough: "Music" finds "Master/Music". If several match, the first
            // in the list wins.
            var group = groups.Find(g => g.Path.Contains(path, StringComparison.Ordinal))
                ?? throw CreateException(volume, $"There is no group {path} before this line");
            // The style permits no sign or exponent, so "0.6" passes and "-1" fails, whatever the
            // system's language.
            if (!float.TryParse(Get(volume, "is"), NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var value))
                throw CreateException(volume, "The attribute \"is\" must be a number of at least 0");
            // If two elements find the same group, the later value counts.
            volumes[group] = value;
        }
        var name = Get(element, "name");
        if (!snapshots.TryAdd(name, new AudioSnapshot(name, volumes)))
            throw CreateException(element, $"There are several snapshots called {name}");
    }

    private static void CheckName(SourceElement element, string name)
    {
        if (element.Name != name)
            throw CreateException(element, $"Expected <{name}> instead of {element}");
    }

    private static string Get(SourceElement element, string attribute)
        => element[attribute] ?? throw CreateException(element, $"{element} needs the attribute \"{attribute}\"");

    private static ContentException CreateException(SourceElement element, string text) => new(element.Place, "MIX01", text);
}
