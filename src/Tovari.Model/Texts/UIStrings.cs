using System.Collections.Concurrent;

namespace Tovari;

/// <summary>The table of all texts, by key.</summary>
public static class UIStrings
{
    private static readonly ConcurrentDictionary<string, bool> Missing = [];

    private static Dictionary<string, string>? texts;

    public static bool IsLoaded => texts != null;

    /// <summary>Replaces all texts. A table with a mistake leaves the old ones.</summary>
    /// <param name="name">Of the file, for messages about mistakes.</param>
    public static void Load(string name, string table) => texts = Read(name, table);

    /// <summary>The text for the key, with the values in its places; null for an unknown key.</summary>
    public static string? Find(string key, params object[] args)
    {
        if (texts == null)
        {
            LogService.LogWarning("UI string requested but UI strings not loaded!");
            return key;
        }
        if (!texts.TryGetValue(key, out var text))
            return null;
        return (args.Length > 0 ? string.Format(text, args) : text).Replace("\\n", "\n");
    }

    /// <summary>The text for a key that the table has. Without one it is the key itself, and the log says so once.</summary>
    public static string Get(string key, params object[] args)
    {
        if (Find(key, args) is { } text)
            return text;
        if (Missing.TryAdd(key, true))
            LogService.LogWarning("No text for " + key);
        return key;
    }

    internal static Dictionary<string, string> Read(string name, string table)
    {
        var read = new Dictionary<string, string>();
        foreach (var line in new CSVReader(name, table, false).Lines)
            read.Add(line.GetString("Name"), line.GetString("Text"));
        return read;
    }
}
