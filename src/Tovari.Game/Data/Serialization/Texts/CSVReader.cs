using System.Text;

namespace Tovari;

/// <summary>
/// A table of comma-separated text. The first line names the columns and the first empty line ends the table. There is
/// no quoting: a comma always parts two cells.
/// </summary>
public partial class CSVReader
{
    private readonly List<CSVLine> lines = [];

    /// <param name="path">What errors call the table.</param>
    /// <param name="text">The whole table.</param>
    /// <param name="removeQuotation">Deletes every double quote.</param>
    public CSVReader(string path, string text, bool removeQuotation)
    {
        string[]? columns = null;
        foreach (var rawLine in text.Split('\n'))
        {
            var line = (removeQuotation ? rawLine.Replace("\"", "") : rawLine).TrimEnd('\r');
            if (line.Length == 0)
                return;
            if (line.AsSpan().Trim(',').IsEmpty)
            {
                LogService.LogWarning("カンマのみの空行が含まれています");
                continue;
            }
            var cells = line.Split(',');
            if (columns == null)
                columns = cells;
            else
                lines.Add(new CSVLine(path, lines.Count + 1, columns, cells));
        }
    }

    public IReadOnlyList<CSVLine> Lines => lines;

    public static CSVReader CreateFromFile(string path, Encoding? encoding, bool removeQuotation)
        => new(path, File.ReadAllText(path, encoding ?? Encoding.UTF8), removeQuotation);
}
