namespace Tovari.Engine;

/// <summary>
/// Follows the tags of a text: [b] [i] [u] [s] [sub] [sup] with their ends, [url=address] [/url], [RRGGBB] and
/// [RRGGBBAA], which [-] takes back. Whatever else stands in brackets is text.
/// </summary>
internal sealed class TextMarkup
{
    private static readonly (string Name, LetterLook Look)[] Looks =
    [
        ("b", LetterLook.Bold),
        ("i", LetterLook.Italic),
        ("u", LetterLook.Underline),
        ("s", LetterLook.Strike),
        ("sub", LetterLook.Sub),
        ("sup", LetterLook.Sup),
    ];

    private const string UrlTag = "url=";

    /// <summary>That of a long address. Else each open bracket would have the whole text searched for its end.</summary>
    private const int LongestTag = 2000;

    private readonly List<uint> tints = [];
    private readonly List<Range> addresses = [];

    public LetterLook Look { get; private set; }

    public uint Tint => tints.Count == 0 ? uint.MaxValue : tints[^1];

    public short Link { get; private set; } = -1;

    /// <summary>Where the addresses of the links stand in the text.</summary>
    public IReadOnlyList<Range> Addresses => addresses;

    public void Reset()
    {
        tints.Clear();
        addresses.Clear();
        Look = LetterLook.Plain;
        Link = -1;
    }

    /// <summary>Takes in the tag that starts there and returns its length; 0 when there is none.</summary>
    public int Read(ReadOnlySpan<char> text, int start)
    {
        if (text[start] != '[')
            return 0;
        var length = text.Slice(start, Math.Min(text.Length - start, LongestTag)).IndexOf(']');
        if (length < 2)
            return 0;
        var body = text.Slice(start + 1, length - 1);
        return ReadColor(body) || ReadLook(body) || ReadLink(body, start + 1) ? length + 1 : 0;
    }

    private bool ReadColor(ReadOnlySpan<char> body)
    {
        if (body is "-")
        {
            // One [-] too many is normal.
            if (tints.Count > 0)
                tints.RemoveAt(tints.Count - 1);
            return true;
        }
        if (body.Length is not (6 or 8) || body[0] == '#' || !Color.TryParse(body, out var color))
            return false;
        tints.Add(color.ToRgba32());
        return true;
    }

    private bool ReadLook(ReadOnlySpan<char> body)
    {
        var ends = body[0] == '/';
        var name = ends ? body[1..] : body;
        foreach (var known in Looks)
        {
            if (!name.Equals(known.Name, StringComparison.OrdinalIgnoreCase))
                continue;
            Look = ends ? Look & ~known.Look : Look | known.Look;
            return true;
        }
        return false;
    }

    private bool ReadLink(ReadOnlySpan<char> body, int start)
    {
        if (body.Equals("/url", StringComparison.OrdinalIgnoreCase))
        {
            Link = -1;
            return true;
        }
        if (!body.StartsWith(UrlTag, StringComparison.OrdinalIgnoreCase))
            return false;
        Link = (short)addresses.Count;
        addresses.Add((start + UrlTag.Length)..(start + body.Length));
        return true;
    }
}
