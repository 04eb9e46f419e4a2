using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>Maps ranges of integers to values and keeps their order. Ranges may overlap but must not be equal.</summary>
[JsonObject(MemberSerialization.OptIn)]
[WireType]
public class IntRangeDictionary<T>
{
    [JsonProperty] private List<IntRangeKey> keys = [];
    [JsonProperty] private List<T> values = [];
    [NonSerialized] private Dictionary<IntRangeKey, T>? dic;

    /// <summary>The ranges with their values, in the order in which they were added.</summary>
    public Dictionary<IntRangeKey, T> Items => dic ??= BuildDictionary();

    public void Add(IntRangeKey key, T value)
    {
        dic?.Add(key, value);
        if (keys.Contains(key))
            throw new ArgumentException("key [" + key + "] has already contained !!");
        keys.Add(key);
        values.Add(value);
    }

    /// <summary>Finds the range with exactly these bounds, not one that contains them.</summary>
    public bool TryGetValue(IntRangeKey key, [MaybeNullWhen(false)] out T value)
    {
        var index = keys.IndexOf(key);
        value = index < 0 ? default : values[index];
        return index >= 0;
    }

    /// <summary>
    /// Returns the upper bound of the range before the one that contains <paramref name="value"/>; null if there is none. A value that no range
    /// contains counts as after the last range.
    /// </summary>
    public int? GetNextKeyHigh(int value)
    {
        if (keys.Count == 0)
            return null;
        var index = keys.FindIndex(key => key.low <= value && value <= key.high);
        if (index < 0)
            return keys[^1].high;
        return index == 0 ? null : keys[index - 1].high;
    }

    private Dictionary<IntRangeKey, T> BuildDictionary()
    {
        var dictionary = new Dictionary<IntRangeKey, T>();
        for (var i = 0; i < keys.Count; i++)
            dictionary.Add(keys[i], values[i]);
        return dictionary;
    }
}
