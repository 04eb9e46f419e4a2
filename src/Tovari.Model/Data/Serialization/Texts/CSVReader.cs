using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;

namespace Tovari;

/// <summary>
/// A table of comma-separated text. The first line contains the names of the columns, and the first empty line ends the table. Every comma separates
/// two cells, even between quotation marks.
/// </summary>
public class CSVReader
{
    private readonly List<CSVLine> lines = [];

    /// <param name="path">Name of the table in error messages.</param>
    /// <param name="text">The whole table.</param>
    /// <param name="removeQuotation">Whether to remove all double quotes.</param>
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

    public class CSVLine
    {
        private readonly string path;

        // Counted from 1, without the header and lines that contain only commas.
        private readonly int lineNumber;

        private readonly Dictionary<string, string> elements = [];

        internal CSVLine(string path, int lineNumber, string[] columns, string[] cells)
        {
            this.path = path;
            this.lineNumber = lineNumber;
            if (cells.Length > columns.Length)
                ThrowException($"The line has {cells.Length} cells, but the table has only {columns.Length} columns");
            for (var i = 0; i < cells.Length; i++)
            {
                if (!elements.TryAdd(columns[i], cells[i]))
                    ThrowException($"Two columns have the name {columns[i]}");
            }
        }

        /// <summary>Returns an empty text if the line has no such cell.</summary>
        public string GetString(string key) => elements.GetValueOrDefault(key, "");

        public bool GetBool(string key) => GetString(key) == "TRUE";

        /// <summary>Returns false and the value -1 for an empty cell. "MAX" and "MIN" stand for the limits of the type.</summary>
        public bool GetInt32(string key, out int value)
        {
            var text = GetString(key);
            value = text switch
            {
                "" => -1,
                "MAX" => int.MaxValue,
                "MIN" => int.MinValue,
                _ => int.Parse(text, CultureInfo.InvariantCulture),
            };
            return text.Length > 0;
        }

        /// <summary>Returns false and the value 0 for an empty cell. "MAX" and "MIN" stand for the limits of the type.</summary>
        public bool GetFloat(string key, out float value)
        {
            var text = GetString(key);
            value = text switch
            {
                "" => 0,
                "MAX" => float.MaxValue,
                "MIN" => float.MinValue,
                _ => float.Parse(text, CultureInfo.InvariantCulture),
            };
            return text.Length > 0;
        }

        [DoesNotReturn]
        public void ThrowException(string msg) => throw new Exception($"{path} {lineNumber}行目 {msg}");

        public override string ToString() => $"{nameof(CSVLine)}:{string.Concat(elements.Select(e => $"[{e.Key}:{e.Value}]"))}";
    }
}
