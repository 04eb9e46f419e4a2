using System.Globalization;

namespace Tovari.Engine;

/// <summary>
/// A text with a caret and a selection. Positions and lengths are in UTF-16 units. The caret is never inside a character that consists of
/// several units.
/// </summary>
public sealed class TextEditor
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The other end of the selection; equal to <see cref="Caret"/> if nothing is selected.</summary>
    public int Anchor { get; private set; }

    /// <summary>0 sets no limit.</summary>
    public int MaxLength { get; set; }

    public int Start => Math.Min(Caret, Anchor);

    public int End => Math.Max(Caret, Anchor);

    public string Selected => Text[Start..End];

    /// <summary>Replaces the whole text and moves the caret to its end.</summary>
    public void Set(string text)
    {
        Text = Cut(text, MaxLength > 0 ? MaxLength : int.MaxValue);
        Caret = Anchor = Text.Length;
    }

    /// <summary>Replaces the selection with as much of the text as <see cref="MaxLength"/> allows.</summary>
    public void Insert(string text)
    {
        var room = MaxLength > 0 ? Math.Max(MaxLength - (Text.Length - (End - Start)), 0) : int.MaxValue;
        text = Cut(text, room);
        (Text, Caret) = (Text[..Start] + text + Text[End..], Start + text.Length);
        Anchor = Caret;
    }

    /// <summary>Deletes the selection, or without one the text between the caret and the given position.</summary>
    public void DeleteTo(int place)
    {
        if (Start == End)
            MoveTo(place, selects: true);
        Insert("");
    }

    public void MoveTo(int place, bool selects)
    {
        Caret = Math.Clamp(place, 0, Text.Length);
        if (!selects)
            Anchor = Caret;
    }

    public void SelectAll() => (Anchor, Caret) = (0, Text.Length);

    /// <summary>Returns the position after the next character.</summary>
    public int After(int place) => place >= Text.Length ? Text.Length : place + StringInfo.GetNextTextElementLength(Text, place);

    /// <summary>Returns the position before the previous character.</summary>
    public int Before(int place)
    {
        var at = 0;
        while (After(at) < place)
            at = After(at);
        return at;
    }

    /// <summary>Returns the start of the next word, or the end of the text.</summary>
    public int WordAfter(int place)
    {
        while (place < Text.Length && !char.IsWhiteSpace(Text[place]))
            place = After(place);
        while (place < Text.Length && char.IsWhiteSpace(Text[place]))
            place = After(place);
        return place;
    }

    /// <summary>Returns the start of the word before the position.</summary>
    public int WordBefore(int place)
    {
        while (place > 0 && char.IsWhiteSpace(Text[place - 1]))
            place--;
        while (place > 0 && !char.IsWhiteSpace(Text[place - 1]))
            place--;
        return place;
    }

    /// <summary>Shortens the text without splitting a character.</summary>
    private static string Cut(string text, int length)
    {
        if (text.Length <= length)
            return text;
        var end = 0;
        while (end + StringInfo.GetNextTextElementLength(text, end) is var next && next <= length)
            end = next;
        return text[..end];
    }
}
