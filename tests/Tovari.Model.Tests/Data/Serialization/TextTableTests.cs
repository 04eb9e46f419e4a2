/*
 * Checks how CSV tables and key=value texts are parsed, including skipped lines, missing cells and
 * the wording of errors.
 */
namespace Tovari;

public class TextTableTests
{
    [Fact]
    public void CSV_cells_are_found_by_the_column_names_in_the_first_line()
    {
        // The row of empty cells is skipped, but the blank line ends the table, so row d is never
        // read. Quotes stay part of a cell, and " TRUE " with spaces doesn't count as true.
        var table = new CSVReader("t.csv", "Key,Flag,Number\r\na, TRUE ,007\r\n,,,\n\"b\",TRUE,MAX\nc\n\nd,TRUE,1\n", false);

        Assert.Equal(["a", "\"b\"", "c"], table.Lines.Select(l => l.GetString("Key")));
        Assert.Equal([false, true, false], table.Lines.Select(l => l.GetBool("Flag")));
        Assert.True(table.Lines[0].GetInt32("Number", out var number));
        Assert.Equal(7, number);
        Assert.True(table.Lines[1].GetFloat("Number", out var largest));
        Assert.Equal(float.MaxValue, largest);
        Assert.False(table.Lines[2].GetInt32("Number", out number));
        Assert.Equal(-1, number);
        Assert.Equal("CSVLine:[Key:c]", table.Lines[2].ToString());
        Assert.Throws<FormatException>(() => table.Lines[0].GetInt32("Key", out _));
    }

    /// <summary>
    /// The line number counts data rows without the header. A duplicate column is noticed only when
    /// a row has a cell for it, hence in the second row.
    /// </summary>
    [Theory]
    [InlineData("A,B\n1,2\n1,2,3", "t.csv 2行目 The line has 3 cells, but the table has only 2 columns")]
    [InlineData("A,A\n1\n1,2", "t.csv 2行目 Two columns have the name A")]
    public void An_error_names_table_and_line(string text, string message)
        => Assert.Equal(message, Assert.Throws<Exception>(() => new CSVReader("t.csv", text, false)).Message);

    [Fact]
    public void Repeated_string_keys_keep_their_first_value()
    {
        // Only the first equals sign separates key and value. Lines with an empty key or no equals
        // sign are ignored.
        Assert.Equal(new Dictionary<string, string> { ["a"] = "1=1" }, StringsReader.ReadStrings("a=1=1\r\na=2\n=3\nb"));
        Assert.Null(StringsReader.ReadStrings(""));
    }
}
