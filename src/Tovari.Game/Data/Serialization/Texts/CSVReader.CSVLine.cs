/*
 * Holds one data row of the table as a dictionary from column name to cell text. The constructor
 * checks the row's shape once; the typed getters then parse on demand, through GetString, so an
 * absent column and an empty cell look the same to them. ThrowException puts the path and row
 * number before a message, for the constructor and for callers alike.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Tovari;

public partial class CSVReader
{
    public class CSVLine
    {
        private readonly string path;
        /// <summary>
        /// Counts the accepted data rows from 1; the header and comma-only lines aren't counted.
        /// </summary>
        private readonly int lineNumber;
        private readonly Dictionary<string, string> elements = [];

        internal CSVLine(string path, int lineNumber, string[] columns, string[] cells)
        {
            this.path = path;
            this.lineNumber = lineNumber;
            // With columns a,b,c the row 1,2 is accepted and c reads as empty; 1,2,3,4 is refused.
            if (cells.Length > columns.Length)
                ThrowException($"{cells.Length} cells for {columns.Length} columns");
            for (var i = 0; i < cells.Length; i++)
            {
                // TryAdd instead of Add, so that the error for a repeated name carries path and
                // row.
                if (!elements.TryAdd(columns[i], cells[i]))
                    ThrowException($"Two columns {columns[i]}");
            }
        }

        /// <summary>Empty when the line is too short for the column.</summary>
        public string GetString(string key) => elements.GetValueOrDefault(key, "");

        /// <summary>Only "TRUE" is true.</summary>
        public bool GetBool(string key) => GetString(key) == "TRUE";

        /// <summary>False with -1 for an empty cell; "MAX" and "MIN" are the limits.</summary>
        public bool GetInt32(string key, out int value)
        {
            var text = GetString(key);
            // A cell "-1" gives -1 too, so only the returned flag tells it from an empty one.
            value = text switch
            {
                "" => -1,
                "MAX" => int.MaxValue,
                "MIN" => int.MinValue,
                _ => int.Parse(text, CultureInfo.InvariantCulture),
            };
            return text.Length > 0;
        }

        /// <summary>False with 0 for an empty cell; "MAX" and "MIN" are the limits.</summary>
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
