namespace VK.Collections.Utilities;

/// <summary>Not extension methods, because calls of GetValueOrDefault would be ambiguous with the runtime library's method.</summary>
public static class DictionaryUtility
{
    public static Dictionary<TKey, TValue> Clone<TKey, TValue>(IDictionary<TKey, TValue> dictionary) where TKey : notnull
        => new(dictionary);

    public static void AddKey<TKey, TValue>(IDictionary<TKey, TValue?> dictionary, TKey key) => dictionary.Add(key, default);

    public static void AddKeys<TKey, TValue>(IDictionary<TKey, TValue?> dictionary, IEnumerable<TKey> keyCollection)
        => AddKeys(dictionary, keyCollection, default);

    /// <summary>Throws if the dictionary already contains one of the keys. The keys before it stay added.</summary>
    public static void AddKeys<TKey, TValue>(IDictionary<TKey, TValue> dictionary, IEnumerable<TKey> keyCollection, TValue defaultValue)
    {
        foreach (var key in keyCollection)
            dictionary.Add(key, defaultValue);
    }

    public static TValue? GetValueOrDefault<TKey, TValue>(IDictionary<TKey, TValue> dictionary, TKey key)
        => dictionary.TryGetValue(key, out var value) ? value : default;

    public static TValue GetValueOrDefault<TKey, TValue>(IDictionary<TKey, TValue> dictionary, TKey key, TValue defaultValue)
        => dictionary.TryGetValue(key, out var value) ? value : defaultValue;
}
