using System.Collections.Concurrent;

namespace Tovari;

/// <summary>The texts that are stored in a table, by key.</summary>
public static class UIStrings
{
    private static readonly ConcurrentDictionary<string, bool> ReportedUnknownKeys = [];

    private static Dictionary<string, string>? texts;

    public static bool IsLoaded => texts != null;

    /// <summary>Replaces all texts. If the table contains an error, the old texts stay.</summary>
    /// <param name="name">Name of the file, for error messages.</param>
    public static void Load(string name, string table) => texts = Read(name, table);

    /// <summary>
    /// Returns the text for the key, formatted with the arguments; null for an unknown key. Before the texts are loaded, returns the key.
    /// </summary>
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

    /// <summary>Returns the text for the key. For an unknown key, returns the key itself and logs a warning once.</summary>
    public static string Get(string key, params object[] args)
    {
        if (Find(key, args) is { } text)
            return text;
        if (ReportedUnknownKeys.TryAdd(key, true))
            LogService.LogWarning("There is no text with the key " + key);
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
