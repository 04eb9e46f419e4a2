using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Breaks a text into lines and creates their quads. The results are calculated when they are read, and always match the current properties. Buffers
/// are reused, because some labels change in every frame.
/// </summary>
public sealed partial class TextLayout
{
    private readonly List<TextLine> lines = [];
    private bool areLinesCurrent;
    private bool areQuadsCurrent;
    private Vector2 size;
    private Vector2 textSize;
    private float shownFontSize;

    /// <summary>The size of the box, which depends on Width, Height and <see cref="Overflow"/>.</summary>
    public Vector2 Size => EnsureLines().size;

    /// <summary>
    /// The size of the text itself: the widest line, and the height from the top of the first line to the bottom of the last. 0 for an empty text.
    /// </summary>
    public Vector2 TextSize => EnsureLines().textSize;

    /// <summary><see cref="FontSize"/>, or less if the text had to shrink.</summary>
    public float ShownFontSize => EnsureLines().shownFontSize;

    /// <summary>Even an empty text has one line, for the caret.</summary>
    public IReadOnlyList<TextLine> Lines => EnsureLines().lines;

    private TextLayout EnsureLines()
    {
        if (!areLinesCurrent)
            BuildLines();
        return this;
    }

    private void BuildLines()
    {
        ReadLetters();
        shownFontSize = FindFittingFontSize();
        BreakPreferablyAtPauses(shownFontSize);
        if (Overflow == TextOverflow.Clip)
            ClipRows();
        PlaceLines();
        areLinesCurrent = true;
    }

    private void PlaceLines()
    {
        var widest = 0f;
        foreach (var row in rows)
            widest = Math.Max(widest, row.Width);
        textSize = letters.Count == 0 ? Vector2.Zero : new Vector2(widest, GetHeightOfLines(rows.Count)) * shownFontSize;
        size = new Vector2(
            Width > 0 && Overflow != TextOverflow.Resize ? Width : textSize.X,
            Height > 0 && Overflow is TextOverflow.Shrink or TextOverflow.Clip ? Height : textSize.Y);

        var bottomLeft = -Pivot.ToFraction() * size;
        var alignment = (Alignment ?? Pivot).ToFraction();
        // Not textSize.Y, which is 0 for an empty text: its caret is still as high as a line.
        var height = GetHeightOfLines(rows.Count) * shownFontSize;
        var top = bottomLeft.Y + (size.Y - height) * alignment.Y + height;
        lines.Clear();
        for (var i = 0; i < rows.Count; i++)
        {
            var row = rows[i];
            var width = row.Width * shownFontSize;
            var start = row.First < letters.Count ? letters[row.First].Index : Text?.Length ?? 0;
            var end = row.End < letters.Count ? letters[row.End].Index : Text?.Length ?? 0;
            var bottom = top - (1 + i * LineSpacing) * shownFontSize;
            lines.Add(new TextLine(start, end - start, bottomLeft.X + (size.X - width) * alignment.X, bottom, width));
        }
    }

    /// <summary>Returns the height of a number of lines, relative to the font size.</summary>
    private float GetHeightOfLines(int count) => 1 + (count - 1) * LineSpacing;
}
