using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>One value for each band, in the order they were added. Bands may overlap, but no two are equal.</summary>
[JsonObject(MemberSerialization.OptIn)]
[WireType]
public class IntRangeDictionary<T>
{
    [JsonProperty] private List<IntRangeKey> keys = [];
    [JsonProperty] private List<T> values = [];
    [NonSerialized] private Dictionary<IntRangeKey, T>? dic;

    /// <summary>Yields the bands in their order.</summary>
    public Dictionary<IntRangeKey, T> Items => dic ??= BuildView();

    public void Add(IntRangeKey key, T value)
    {
        dic?.Add(key, value);
        if (keys.Contains(key))
            throw new ArgumentException("key [" + key + "] has already contained !!");
        keys.Add(key);
        values.Add(value);
    }

    /// <summary>Finds the band with exactly these bounds, not one that holds them.</summary>
    public bool TryGetValue(IntRangeKey key, [MaybeNullWhen(false)] out T value)
    {
        var index = keys.IndexOf(key);
        value = index < 0 ? default : values[index];
        return index >= 0;
    }

    /// <summary>The upper bound of the band before the one that holds <paramref name="value"/>; of the last when none does.</summary>
    public int? GetNextKeyHigh(int value)
    {
        if (keys.Count == 0)
            return null;
        var index = keys.FindIndex(key => key.low <= value && value <= key.high);
        if (index < 0)
            return keys[^1].high;
        return index == 0 ? null : keys[index - 1].high;
    }

    private Dictionary<IntRangeKey, T> BuildView()
    {
        var view = new Dictionary<IntRangeKey, T>();
        for (var i = 0; i < keys.Count; i++)
            view.Add(keys[i], values[i]);
        return view;
    }
}
