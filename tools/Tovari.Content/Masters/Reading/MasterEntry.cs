using Tovari.Engine;

namespace Tovari.Content;

/// <summary>One record as it is written: its cells by field. An empty cell counts as none.</summary>
internal sealed class MasterEntry(SourcePlace place, ICollection<ContentMistake> mistakes)
{
    private readonly Dictionary<string, MasterCell> cells = [];
    // The names that were looked for: a record of this kind has no others.
    private readonly HashSet<string> asked = [];

    public SourcePlace Place => place;

    public IEnumerable<string> Fields => cells.Keys;

    public bool Has(string field)
    {
        asked.Add(field);
        return cells.ContainsKey(field);
    }

    public void Add(string field, MasterCell cell)
    {
        if (!cells.TryAdd(field, cell))
            mistakes.Add(new ContentMistake(cell.FieldPlace, "MST01", $"{field} is given twice"));
    }

    /// <summary>Gives a field that follows from others. A cell of its own is then a mistake.</summary>
    public void Derive(string field, string text)
    {
        if (cells.TryGetValue(field, out var own))
            mistakes.Add(new ContentMistake(own.FieldPlace, "MST02", $"{field} follows from the rest and can't be given"));
        cells[field] = new MasterCell(text, place, place);
    }

    /// <summary>Writes a given field anew, for one that is stored in another form than its like.</summary>
    public void Convert<T>(string field, Func<T, string> write)
    {
        if (cells.TryGetValue(field, out var cell) && Read(field, typeof(T)) is T value)
            cells[field] = cell with { Text = write(value) };
    }

    /// <summary>Leaves the record out without looking at its other fields.</summary>
    public void Skip() => asked.UnionWith(cells.Keys);

    /// <summary>The value of a field; null when it isn't given, and when it is no such value, which is then reported.</summary>
    public object? Read(string field, Type type)
    {
        asked.Add(field);
        if (!cells.TryGetValue(field, out var cell))
            return null;
        try
        {
            return MasterValues.Parse(cell.Text, type);
        }
        catch (FormatException error)
        {
            Report(field, error.Message);
            return null;
        }
    }

    public T Read<T>(string field, T fallback) => Read(field, typeof(T)) is T value ? value : fallback;

    public T Require<T>(string field)
    {
        if (!Has(field))
            Report(field, "is missing");
        return Read<T>(field, default!);
    }

    public void Report(string field, string text) =>
        mistakes.Add(new ContentMistake(cells.TryGetValue(field, out var cell) ? cell.Place : place, "MST03", $"{field}: {text}"));

    /// <summary>Reports the fields that nobody has asked for: the record has none of these names.</summary>
    public void ReportUnknownFields()
    {
        foreach (var (field, cell) in cells.Where(c => !asked.Contains(c.Key)))
            mistakes.Add(new ContentMistake(cell.FieldPlace, "MST04", $"There is no field {field}{Spelling.Suggest(field, asked)}"));
    }
}
