using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The cells of one record, by field. Empty cells are omitted.</summary>
internal sealed class MasterEntry(SourcePlace place, ICollection<ContentMistake> mistakes)
{
    private readonly Dictionary<string, MasterCell> cells = [];
    // The names that the code has looked for or ignores. Other fields are reported as unknown.
    private readonly HashSet<string> knownFieldNames = [];

    public SourcePlace Place => place;

    public IEnumerable<string> FieldNames => cells.Keys;

    public bool HasField(string field)
    {
        knownFieldNames.Add(field);
        return cells.ContainsKey(field);
    }

    public void Add(string field, MasterCell cell)
    {
        if (!cells.TryAdd(field, cell))
            mistakes.Add(new ContentMistake(cell.FieldPlace, "MST01", $"The field {field} occurs twice"));
    }

    /// <summary>Sets a computed field. The file must not contain it.</summary>
    public void SetComputed(string field, string text)
    {
        if (cells.TryGetValue(field, out var existingCell))
            mistakes.Add(new ContentMistake(existingCell.FieldPlace, "MST02", $"The field {field} is computed from other fields. Remove it."));
        cells[field] = new MasterCell(text, place, place);
    }

    /// <summary>Converts the text of a field, if there is one, to the form in which it is stored.</summary>
    public void Convert<T>(string field, Func<T, string> write)
    {
        if (cells.TryGetValue(field, out var cell) && Read(field, typeof(T)) is T value)
            cells[field] = cell with { Text = write(value) };
    }

    /// <summary>Ignores the remaining fields, so that they aren't reported as unknown.</summary>
    public void IgnoreRemainingFields() => knownFieldNames.UnionWith(cells.Keys);

    /// <summary>Returns the value of a field; null if the field is missing or invalid. An invalid value is reported.</summary>
    public object? Read(string field, Type type)
    {
        knownFieldNames.Add(field);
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

    /// <summary>Returns the value of a field. If the field is missing or invalid, reports this and returns the default value of the type.</summary>
    public T Require<T>(string field)
    {
        if (!HasField(field))
            Report(field, "is missing");
        return Read<T>(field, default!);
    }

    public void Report(string field, string text) =>
        mistakes.Add(new ContentMistake(cells.TryGetValue(field, out var cell) ? cell.Place : place, "MST03", $"{field}: {text}"));

    /// <summary>Reports the fields that the code hasn't looked for, because records of this type don't have them.</summary>
    public void ReportUnknownFields()
    {
        foreach (var (field, cell) in cells.Where(c => !knownFieldNames.Contains(c.Key)))
            mistakes.Add(new ContentMistake(cell.FieldPlace, "MST04", $"There is no field {field}{Spelling.FormatSuggestion(field, knownFieldNames)}"));
    }
}
