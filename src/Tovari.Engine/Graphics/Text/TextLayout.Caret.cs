using System.Numerics;

namespace Tovari.Engine;

/// <summary>Finds the position of the caret, and the letter or link at a point.</summary>
public sealed partial class TextLayout
{
    /// <summary>Returns the bottom of the caret at this index in the text. The caret is as high as <see cref="ShownFontSize"/>.</summary>
    public Vector2 GetCaretPosition(int index)
    {
        EnsureLines();
        var letter = 0;
        while (letter < letters.Count && letters[letter].Index < index)
            letter++;
        var row = rows.Count - 1;
        while (row > 0 && rows[row].First > letter)
            row--;
        return new Vector2(lines[row].X + GetLeftEdge(rows[row], letter) * shownFontSize, lines[row].Bottom);
    }

    /// <summary>Returns the index in the text that is nearest to a point, to place the caret there.</summary>
    public int FindIndexAt(Vector2 point)
    {
        var row = FindNearestRowIndex(point.Y);
        var x = (point.X - lines[row].X) / shownFontSize;
        // Not after the last letter of a wrapped line: that index is the start of the next line, so the caret would appear there.
        var last = rows[row].Wraps ? Math.Max(rows[row].First, rows[row].End - 1) : rows[row].End;
        var best = rows[row].First;
        // Not "<", because the search must continue after characters without a width, which many emoji contain.
        while (best < last && Math.Abs(GetLeftEdge(rows[row], best + 1) - x) <= Math.Abs(GetLeftEdge(rows[row], best) - x))
            best++;
        return best < letters.Count ? letters[best].Index : Text?.Length ?? 0;
    }

    /// <summary>Returns the address of the link at a point, or null.</summary>
    public string? FindLinkAt(Vector2 point)
    {
        var row = FindNearestRowIndex(point.Y);
        if (point.Y < lines[row].Bottom || point.Y > lines[row].Bottom + shownFontSize)
            return null;
        var x = (point.X - lines[row].X) / shownFontSize;
        for (var i = rows[row].First; i < rows[row].End; i++)
        {
            if (letters[i].LinkIndex >= 0 && x >= letters[i].X && x < letters[i].X + letters[i].Advance)
                return Text![markupReader.LinkAddresses[letters[i].LinkIndex]];
        }
        return null;
    }

    /// <summary>Returns the index of the line whose middle is nearest to this height.</summary>
    private int FindNearestRowIndex(float y)
    {
        EnsureLines();
        var row = 0;
        while (row + 1 < lines.Count && Math.Abs(lines[row + 1].Bottom + shownFontSize / 2 - y) < Math.Abs(lines[row].Bottom + shownFontSize / 2 - y))
            row++;
        return row;
    }

    /// <summary>
    /// Returns the distance from the start of the line to the left edge of a letter, relative to the font size. For an index after the
    /// line, returns the right edge of its last letter.
    /// </summary>
    private float GetLeftEdge(in TextLineRange row, int letter)
    {
        if (letter < row.End)
            return letters[letter].X;
        return row.End == row.First ? 0 : letters[row.End - 1].X + letters[row.End - 1].Advance;
    }
}
