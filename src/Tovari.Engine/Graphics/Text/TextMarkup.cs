namespace Tovari.Engine;

/// <summary>
/// Reads the tags of a text: [b] [i] [u] [s] [sub] [sup] with their end tags, [url=address] [/url], and the colours [RRGGBB] and [RRGGBBAA], which
/// end at [-]. Anything else in brackets is text.
/// </summary>
internal sealed class TextMarkup
{
    private static readonly (string Name, FontStyles Style)[] StyleTags =
    [
        ("b", FontStyles.Bold),
        ("i", FontStyles.Italic),
        ("u", FontStyles.Underline),
        ("s", FontStyles.Strike),
        ("sub", FontStyles.Sub),
        ("sup", FontStyles.Sup),
    ];

    private const string UrlTag = "url=";

    /// <summary>Enough for a long address. Without a limit, each "[" without a "]" would cause a search through the rest of the text.</summary>
    private const int MaxTagLength = 2000;

    private readonly List<uint> tints = [];
    private readonly List<Range> linkAddresses = [];

    public FontStyles Styles { get; private set; }

    /// <summary>Colour of the innermost open colour tag, in the format of <see cref="Vertex.Rgba"/>; <c>uint.MaxValue</c> without one.</summary>
    public uint Tint => tints.Count == 0 ? uint.MaxValue : tints[^1];

    /// <summary>The index of the open link in <see cref="LinkAddresses"/>, or -1 if no link is open.</summary>
    public short LinkIndex { get; private set; } = -1;

    /// <summary>The positions of the links' addresses in the text.</summary>
    public IReadOnlyList<Range> LinkAddresses => linkAddresses;

    public void Reset()
    {
        tints.Clear();
        linkAddresses.Clear();
        Styles = FontStyles.Plain;
        LinkIndex = -1;
    }

    /// <summary>Reads the tag that starts at an index. Returns its length, or 0 if there is none.</summary>
    public int Read(ReadOnlySpan<char> text, int start)
    {
        if (text[start] != '[')
            return 0;
        var length = text.Slice(start, Math.Min(text.Length - start, MaxTagLength)).IndexOf(']');
        if (length < 2)
            return 0;
        var body = text.Slice(start + 1, length - 1);
        return ReadColor(body) || ReadStyle(body) || ReadLink(body, start + 1) ? length + 1 : 0;
    }

    private bool ReadColor(ReadOnlySpan<char> body)
    {
        if (body is "-")
        {
            // A [-] without an open colour tag has no effect.
            if (tints.Count > 0)
                tints.RemoveAt(tints.Count - 1);
            return true;
        }
        // Without the check for #, [##RRGGBB] would be a colour, too.
        if (body.Length is not (6 or 8) || body[0] == '#' || !Color.TryParse(body, out var color))
            return false;
        tints.Add(color.ToRgba32());
        return true;
    }

    private bool ReadStyle(ReadOnlySpan<char> body)
    {
        var ends = body[0] == '/';
        var name = ends ? body[1..] : body;
        foreach (var known in StyleTags)
        {
            if (!name.Equals(known.Name, StringComparison.OrdinalIgnoreCase))
                continue;
            Styles = ends ? Styles & ~known.Style : Styles | known.Style;
            return true;
        }
        return false;
    }

    private bool ReadLink(ReadOnlySpan<char> body, int bodyStart)
    {
        if (body.Equals("/url", StringComparison.OrdinalIgnoreCase))
        {
            LinkIndex = -1;
            return true;
        }
        if (!body.StartsWith(UrlTag, StringComparison.OrdinalIgnoreCase))
            return false;
        LinkIndex = (short)linkAddresses.Count;
        linkAddresses.Add((bodyStart + UrlTag.Length)..(bodyStart + body.Length));
        return true;
    }
}
