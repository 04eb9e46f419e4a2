namespace Tovari.Engine;

/// <summary>A character of the text that isn't part of a tag.</summary>
internal struct Letter
{
    /// <summary>Place in the text, in UTF-16 units.</summary>
    public int Index;

    public int CodePoint;

    /// <summary>Null for the end of a line.</summary>
    public Glyph? Glyph;

    /// <summary>Colour by the markup, as in vertices.</summary>
    public uint Tint;

    /// <summary>Number of the link it belongs to, or -1.</summary>
    public short Link;

    public LetterLook Look;

    /// <summary>Pen position in its line, and how far it moves the pen: shares of the font size.</summary>
    public float X;
    public float Advance;

    public readonly bool Is(LetterLook look) => (Look & look) != 0;
}
