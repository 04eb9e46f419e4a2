namespace Tovari.Engine;

/// <summary>The second step of the layout: breaks the letters into lines.</summary>
public sealed partial class TextLayout
{
    // A text that just fits must not wrap because of a rounding error.
    private const float Tolerance = 0.001f;

    /// <summary>The letters of each line. <see cref="lines"/> has the positions of the same lines.</summary>
    private readonly List<TextLineRange> rows = [];

    /// <summary>Returns <see cref="FontSize"/> or, if the text must shrink, the largest size at which it fits, in steps of half a unit.</summary>
    private float FindFittingFontSize()
    {
        if (Overflow != TextOverflow.Shrink || Fits(FontSize))
            return FontSize;
        // A binary search in half units. The smallest size is used even if the text doesn't fit.
        var (fitting, tooLarge) = (1, (int)MathF.Ceiling(FontSize * 2));
        while (tooLarge - fitting > 1)
        {
            var middle = (fitting + tooLarge) / 2;
            if (Fits(middle / 2f))
                fitting = middle;
            else
                tooLarge = middle;
        }
        return fitting / 2f;
    }

    /// <summary>Returns whether the text fits at a font size. To find out, breaks it into <see cref="rows"/> at this size.</summary>
    private bool Fits(float fontSize)
    {
        BreakPreferablyAtPauses(fontSize);
        if (!HasRoomForRows(fontSize))
            return false;
        foreach (var row in rows)
        {
            if (Width > 0 && row.Width * fontSize > Width + Tolerance)
                return false;
        }
        return true;
    }

    private bool HasRoomForRows(float fontSize)
        => (MaxLines <= 0 || rows.Count <= MaxLines) && (Height <= 0 || GetHeightOfLines(rows.Count) * fontSize <= Height + Tolerance);

    /// <summary>Breaks the text into <see cref="rows"/>, preferably where a reader would pause, such as after a comma.</summary>
    private void BreakPreferablyAtPauses(float fontSize)
    {
        // Breaking lines at pauses can need more lines than there is room for.
        if (BreakIntoRows(fontSize, breaksAtPauses: true) && !HasRoomForRows(fontSize))
            BreakIntoRows(fontSize, breaksAtPauses: false);
        // Removes excess rows. Not with Shrink, because Fits must count them.
        if (MaxLines > 0 && rows.Count > MaxLines && Overflow != TextOverflow.Shrink)
            rows.RemoveRange(MaxLines, rows.Count - MaxLines);
    }

    /// <summary>Breaks the text into rows. Returns whether <see cref="FindPause"/> shortened any row.</summary>
    private bool BreakIntoRows(float fontSize, bool breaksAtPauses)
    {
        rows.Clear();
        var isShortened = false;
        var maxRowWidth = Width > 0 && MaxLines != 1 ? Width / fontSize + Tolerance : float.MaxValue;
        var all = Letters;
        // The row's first letter, the last two positions at which a row may be broken, and the x position of the next letter.
        var (first, lastBreak, previousBreak, x) = (0, 0, 0, 0f);
        for (var i = 0; i < all.Length; i++)
        {
            ref var letter = ref all[i];
            if (letter.Glyph == null)
            {
                letter.X = x;
                AddRow(first, i, false);
                (first, lastBreak, x) = (i + 1, i + 1, 0);
                continue;
            }

            if (i > first && MayBreak(all, i))
                (previousBreak, lastBreak) = (lastBreak, i);
            if (i > first && x + letter.Advance - LetterSpacing > maxRowWidth && !LineBreaking.IsBlank(letter.CodePoint))
            {
                if (previousBreak > first + 1 && LeavesSingleLetter(all, lastBreak))
                    lastBreak = previousBreak;
                // A word that is longer than a whole line is broken at the maximum width.
                var end = lastBreak > first ? lastBreak : i;
                if (breaksAtPauses && lastBreak > first)
                {
                    end = FindPause(all, first, lastBreak);
                    isShortened |= end < lastBreak;
                }
                AddRow(first, end, true);
                (first, lastBreak, x) = (end, end, 0);
                i = end - 1;
                continue;
            }
            letter.X = x;
            x += letter.Advance;
        }
        AddRow(first, all.Length, false);
        return isShortened;
    }

    /// <summary>
    /// Returns where to break a row: preferably where a reader would pause, otherwise where a word may begin. Shortens the row by at most half.
    /// Returns <paramref name="end"/> if there is no such position.
    /// </summary>
    private static int FindPause(ReadOnlySpan<Letter> all, int first, int end)
    {
        for (var at = end; at >= end - (end - first) / 3; at--)
        {
            if (IsGoodBreak(all, at))
                return at;
        }
        for (var at = end; at >= end - (end - first) / 2; at--)
        {
            if (all[at - 1].CodePoint is '、' or '。' && MayBreak(all, at))
                return at;
        }
        for (var at = end; at > first + 1 && at >= end - (end - first) / 2; at--)
        {
            if (IsGoodBreak(all, at) || MayBeginWord(all, at))
                return at;
        }
        return end;
    }

    private static bool MayBreak(ReadOnlySpan<Letter> all, int at) => LineBreaking.MayBreakBetween(all[at - 1].CodePoint, all[at].CodePoint);

    private static bool IsGoodBreak(ReadOnlySpan<Letter> all, int at)
        => LineBreaking.IsGoodBreakBetween(all[at - 1].CodePoint, all[at].CodePoint) && MayBreak(all, at);

    private static bool MayBeginWord(ReadOnlySpan<Letter> all, int at)
    {
        var next = at + 1 < all.Length ? all[at + 1].CodePoint : 0;
        return LineBreaking.MayBeginWord(all[at - 2].CodePoint, all[at - 1].CodePoint, all[at].CodePoint, next) && MayBreak(all, at);
    }

    /// <summary>
    /// Whether a break here would leave only the paragraph's last letter for the next row, which looks bad. Punctuation after it doesn't count.
    /// False after a blank, because the letter is a whole word then.
    /// </summary>
    private static bool LeavesSingleLetter(ReadOnlySpan<Letter> all, int at)
    {
        if (LineBreaking.IsBlank(all[at - 1].CodePoint))
            return false;
        do
            at++;
        while (at < all.Length && LineBreaking.IsClosing(all[at].CodePoint));
        return at == all.Length || all[at].Glyph == null;
    }

    private void AddRow(int first, int end, bool wraps)
    {
        // Blanks at the end of a wrapped line may stick out, so they don't count towards its width.
        var last = end - 1;
        while (wraps && last > first && LineBreaking.IsBlank(letters[last].CodePoint))
            last--;
        var width = end == first ? 0 : letters[last].X + letters[last].Advance - LetterSpacing;
        rows.Add(new TextLineRange(first, end, width, wraps));
    }

    /// <summary>Removes excess lines and letters: half a letter would look like a bug.</summary>
    private void ClipRows()
    {
        while (Height > 0 && rows.Count > 1 && GetHeightOfLines(rows.Count) * shownFontSize > Height + Tolerance)
            rows.RemoveAt(rows.Count - 1);
        var maxRowWidth = Width / shownFontSize + Tolerance;
        for (var i = 0; i < rows.Count && Width > 0; i++)
        {
            var (first, end, width, _) = rows[i];
            if (width <= maxRowWidth)
                continue;
            while (end > first && letters[end - 1].X + letters[end - 1].Advance - LetterSpacing > maxRowWidth)
                end--;
            rows.RemoveAt(i);
            rows.Insert(i, new TextLineRange(first, end, end == first ? 0 : letters[end - 1].X + letters[end - 1].Advance - LetterSpacing, true));
        }
    }
}
