using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Splits a file into records. In a table, the first line contains the names of the fields, and each other line is a record. In a sheet, each line
/// contains the name of a field and its value for each record, or a single value for all records.
/// </summary>
internal static class MasterFile
{
    private const char Separator = ',';
    private const char Comment = '#';

    public static List<MasterEntry> ReadTable(ContentFile file, ICollection<ContentMistake> mistakes)
    {
        var lines = ReadLines(file).ToList();
        var entries = new List<MasterEntry>();
        foreach (var line in lines.Skip(1))
        {
            if (line.Count > lines[0].Count)
                Report(mistakes, line, $"{line.Count} cells for {lines[0].Count} columns. Texts can't contain commas, because these separate cells.");
            var entry = new MasterEntry(line[0].Place, mistakes);
            foreach (var (field, cell) in lines[0].Zip(line))
                Add(entry, field, cell);
            entries.Add(entry);
        }
        return entries;
    }

    public static List<MasterEntry> ReadSheet(ContentFile file, ICollection<ContentMistake> mistakes)
    {
        var lines = ReadLines(file).ToList();
        // Assumes that the most frequent number of cells is correct, so that only the other lines are reported. Lines with two cells
        // count only if no line is longer, because a single value applies to all records.
        var linesByCellCount = lines.Where(l => l.Count > 2).GroupBy(l => l.Count);
        var typicalLine = linesByCellCount.MaxBy(g => g.Count())?.First() ?? lines.Find(l => l.Count == 2) ?? [];
        var entries = typicalLine.Skip(1).Select(cell => new MasterEntry(cell.Place, mistakes)).ToList();
        if (entries.Count == 0)
        {
            var place = new SourcePlace(file.Path, 1, 1);
            mistakes.Add(new ContentMistake(place, "MST08", "The sheet is empty. Write one field per line, such as \"Price, 10\"."));
        }
        foreach (var line in lines)
        {
            if (line.Count != 2 && line.Count != typicalLine.Count)
            {
                Report(mistakes, line, $"{line[0].Text} has {line.Count - 1} values. Write {entries.Count} values, or one value that applies to all columns.");
                continue;
            }
            for (var i = 0; i < entries.Count; i++)
                Add(entries[i], line[0], line.Count == 2 ? line[1] : line[i + 1]);
        }
        return entries;
    }

    private static void Report(ICollection<ContentMistake> mistakes, List<(string Text, SourcePlace Place)> line, string text) =>
        mistakes.Add(new ContentMistake(line[^1].Place, "MST05", text));

    private static void Add(MasterEntry entry, (string Text, SourcePlace Place) field, (string Text, SourcePlace Place) cell)
    {
        if (cell.Text.Length > 0)
            entry.Add(field.Text, new MasterCell(cell.Text, cell.Place, field.Place));
    }

    private static IEnumerable<List<(string Text, SourcePlace Place)>> ReadLines(ContentFile file)
    {
        var number = 0;
        foreach (var line in file.ReadText().Split('\n'))
        {
            number++;
            if (!string.IsNullOrWhiteSpace(line) && !line.TrimStart().StartsWith(Comment))
                yield return Split(line, file.Path, number);
        }
    }

    private static List<(string Text, SourcePlace Place)> Split(string line, string file, int number)
    {
        var cells = new List<(string, SourcePlace)>();
        var start = 0;
        foreach (var cell in line.Split(Separator))
        {
            var blanks = cell.Length - cell.TrimStart().Length;
            cells.Add((cell.Trim(), new SourcePlace(file, number, start + blanks + 1)));
            start += cell.Length + 1;
        }
        return cells;
    }
}
