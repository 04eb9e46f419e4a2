namespace Tovari;

/// <summary>An entry of a table: the row with its key, and the following rows that have the same key or none.</summary>
public record SoundRecord(string Key, List<CSVReader.CSVLine> Lines)
{
    /// <summary>Reads a table. If the rows of a key aren't consecutive, each group of them becomes a separate record.</summary>
    /// <param name="kind">Name of these records in the log.</param>
    public static List<SoundRecord> ReadList(SoundFiles files, string path, string keyColumn, string kind)
        => Read(files, path, keyColumn, $"SoundListInfoReader : 無効な行を取得（最初の行だけど{keyColumn}がない？）{kind}");

    /// <summary>Reads a table in which the rows of each key must be consecutive.</summary>
    /// <inheritdoc cref="ReadList"/>
    public static Dictionary<string, SoundRecord> ReadDictionary(SoundFiles files, string path, string kind)
    {
        var records = new Dictionary<string, SoundRecord>();
        foreach (var record in Read(files, path, "Id", "SoundDictionaryInfoReader : 無効な行を取得（最初の行だけどIdがない？）" + kind))
        {
            if (!records.TryAdd(record.Key, record))
                record.ThrowDuplicateKey();
        }
        return records;
    }

    public void ThrowDuplicateKey() => Lines[0].ThrowException($"{Key} is defined twice");

    private static List<SoundRecord> Read(SoundFiles files, string path, string keyColumn, string warning)
    {
        var lines = new CSVReader(path, files.GetText(path), false).Lines;
        var records = new List<SoundRecord>();
        foreach (var line in lines)
        {
            var key = line.GetString(keyColumn);
            if (key != "" && (records.Count == 0 || records[^1].Key != key))
                records.Add(new SoundRecord(key, [line]));
            else if (records.Count > 0)
                records[^1].Lines.Add(line);
            else
                LogService.LogWarning(warning);
        }
        return records;
    }
}
