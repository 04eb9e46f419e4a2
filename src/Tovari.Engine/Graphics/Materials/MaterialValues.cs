using System.Numerics;

namespace Tovari.Engine;

/// <summary>Values for a shader's properties by name: numbers, colours, textures.</summary>
[TemplateRecord]
public sealed class MaterialValues
{
    [TemplateField]
    private List<Entry> entries = [];

    /// <param name="Number">A colour, or a number in X.</param>
    internal readonly record struct Entry(string Name, Vector4 Number, Texture? Texture);

    internal ReadOnlySpan<Entry> Entries => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(entries);

    /// <summary>Rises with every change.</summary>
    internal int Version { get; private set; }

    public void SetFloat(string name, float value) => Set(new Entry(name, new Vector4(value, 0, 0, 0), null));

    public void SetColor(string name, Color value) => Set(new Entry(name, new Vector4(value.R, value.G, value.B, value.A), null));

    /// <summary>Null removes the texture.</summary>
    public void SetTexture(string name, Texture? value)
    {
        if (value == null)
            // Adds the number of removed entries: 0 if the texture wasn't set, so the version stays the same.
            Version += entries.RemoveAll(e => e.Name == name);
        else
            Set(new Entry(name, default, value));
    }

    public float GetFloat(string name) => TryGet(name, out var entry) ? entry.Number.X : 0;

    public Texture? GetTexture(string name) => TryGet(name, out var entry) ? entry.Texture : null;

    internal void Add(MaterialValues others)
    {
        foreach (var entry in others.Entries)
            Set(entry);
    }

    internal static bool AreEqual(MaterialValues? a, MaterialValues? b)
        => (a == null ? default : a.Entries).SequenceEqual(b == null ? default : b.Entries);

    internal bool TryGet(string name, out Entry entry)
    {
        foreach (var known in Entries)
        {
            if (known.Name != name)
                continue;
            entry = known;
            return true;
        }
        entry = default;
        return false;
    }

    private void Set(Entry entry)
    {
        Version++;
        for (var i = 0; i < entries.Count; i++)
        {
            if (entries[i].Name != entry.Name)
                continue;
            entries[i] = entry;
            return;
        }
        entries.Add(entry);
    }
}
