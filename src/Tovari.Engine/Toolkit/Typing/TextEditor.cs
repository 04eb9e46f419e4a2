using System.Globalization;

namespace Tovari.Engine;

/// <summary>
/// A text with a caret and a selection. Places and lengths count UTF-16 units; the caret never stands inside a
/// character, however many units that takes.
/// </summary>
public sealed class TextEditor
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The other end of the selection; on the caret nothing is selected.</summary>
    public int Anchor { get; private set; }

    /// <summary>0 sets no limit.</summary>
    public int MaxLength { get; set; }

    public int Start => Math.Min(Caret, Anchor);

    public int End => Math.Max(Caret, Anchor);

    public string Selected => Text[Start..End];

    /// <summary>Replaces all; the caret goes to the end.</summary>
    public void Set(string text)
    {
        Text = Cut(text, MaxLength > 0 ? MaxLength : int.MaxValue);
        Caret = Anchor = Text.Length;
    }

    /// <summary>Puts in as much as has room in place of the selection.</summary>
    public void Insert(string text)
    {
        var room = MaxLength > 0 ? Math.Max(MaxLength - (Text.Length - (End - Start)), 0) : int.MaxValue;
        text = Cut(text, room);
        (Text, Caret) = (Text[..Start] + text + Text[End..], Start + text.Length);
        Anchor = Caret;
    }

    /// <summary>Deletes the selection, or else what lies between the caret and that place.</summary>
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

    /// <summary>The place behind the character that follows.</summary>
    public int After(int place) => place >= Text.Length ? Text.Length : place + StringInfo.GetNextTextElementLength(Text, place);

    /// <summary>The place in front of the character before.</summary>
    public int Before(int place)
    {
        var at = 0;
        while (After(at) < place)
            at = After(at);
        return at;
    }

    /// <summary>The start of the next word, or the end of the text.</summary>
    public int WordAfter(int place)
    {
        while (place < Text.Length && !char.IsWhiteSpace(Text[place]))
            place = After(place);
        while (place < Text.Length && char.IsWhiteSpace(Text[place]))
            place = After(place);
        return place;
    }

    /// <summary>The start of the word before that place.</summary>
    public int WordBefore(int place)
    {
        while (place > 0 && char.IsWhiteSpace(Text[place - 1]))
            place--;
        while (place > 0 && !char.IsWhiteSpace(Text[place - 1]))
            place--;
        return place;
    }

    /// <summary>Whole characters only.</summary>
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
