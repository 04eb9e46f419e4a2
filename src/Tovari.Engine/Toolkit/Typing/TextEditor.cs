using System.Globalization;

namespace Tovari.Engine;

/// <summary>
/// A text with a caret and a selection. Positions and lengths are in UTF-16 units. Callers must not pass a position inside a surrogate pair.
/// </summary>
public sealed class TextEditor
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The other end of the selection; equal to <see cref="Caret"/> if nothing is selected.</summary>
    public int Anchor { get; private set; }

    /// <summary>0 sets no limit.</summary>
    public int MaxLength { get; set; }

    public int SelectionStart => Math.Min(Caret, Anchor);

    public int SelectionEnd => Math.Max(Caret, Anchor);

    public string SelectedText => Text[SelectionStart..SelectionEnd];

    /// <summary>Replaces the whole text, cut off at <see cref="MaxLength"/>, and moves the caret to its end.</summary>
    public void Set(string text)
    {
        Text = Truncate(text, MaxLength > 0 ? MaxLength : int.MaxValue);
        Caret = Anchor = Text.Length;
    }

    /// <summary>Replaces the selection with as much of the text as <see cref="MaxLength"/> allows.</summary>
    public void Insert(string text)
    {
        var room = MaxLength > 0 ? Math.Max(MaxLength - (Text.Length - (SelectionEnd - SelectionStart)), 0) : int.MaxValue;
        text = Truncate(text, room);
        (Text, Caret) = (Text[..SelectionStart] + text + Text[SelectionEnd..], SelectionStart + text.Length);
        Anchor = Caret;
    }

    /// <summary>Deletes the selection. If nothing is selected, deletes the text between the caret and the given position.</summary>
    public void DeleteTo(int position)
    {
        if (SelectionStart == SelectionEnd)
            MoveTo(position, selects: true);
        Insert("");
    }

    public void MoveTo(int position, bool selects)
    {
        Caret = Math.Clamp(position, 0, Text.Length);
        if (!selects)
            Anchor = Caret;
    }

    public void SelectAll() => (Anchor, Caret) = (0, Text.Length);

    /// <summary>Returns the position after the next character.</summary>
    public int GetNextPosition(int position) => position >= Text.Length ? Text.Length : position + StringInfo.GetNextTextElementLength(Text, position);

    /// <summary>Returns the start of the character before the position.</summary>
    public int GetPreviousPosition(int position)
    {
        // Starts at the beginning of the text, because the length of a character can only be determined from its first unit.
        var at = 0;
        while (GetNextPosition(at) < position)
            at = GetNextPosition(at);
        return at;
    }

    /// <summary>Returns the start of the next word, or the end of the text.</summary>
    public int GetNextWordStart(int position)
    {
        while (position < Text.Length && !char.IsWhiteSpace(Text[position]))
            position = GetNextPosition(position);
        while (position < Text.Length && char.IsWhiteSpace(Text[position]))
            position = GetNextPosition(position);
        return position;
    }

    /// <summary>Returns the start of the last word that begins before the position; 0 if there is none.</summary>
    public int GetPreviousWordStart(int position)
    {
        while (position > 0 && char.IsWhiteSpace(Text[position - 1]))
            position--;
        while (position > 0 && !char.IsWhiteSpace(Text[position - 1]))
            position--;
        return position;
    }

    /// <summary>Shortens the text without splitting a character.</summary>
    private static string Truncate(string text, int length)
    {
        if (text.Length <= length)
            return text;
        var end = 0;
        while (end + StringInfo.GetNextTextElementLength(text, end) is var next && next <= length)
            end = next;
        return text[..end];
    }
}
