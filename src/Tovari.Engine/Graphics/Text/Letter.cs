namespace Tovari.Engine;

/// <summary>A character of the text that isn't part of a tag.</summary>
internal struct Letter
{
    /// <summary>Index in the text, in UTF-16 units.</summary>
    public int Index;

    public int CodePoint;

    /// <summary>Null for a line break.</summary>
    public Glyph? Glyph;

    /// <summary>The colour from the markup, in the format of <see cref="Vertex.Rgba"/>. If it is white, the letter has the text's colour.</summary>
    public uint Tint;

    /// <summary>Index of the link to which the letter belongs, or -1.</summary>
    public short LinkIndex;

    public FontStyles Styles;

    /// <summary>Position in the line, relative to the font size.</summary>
    public float X;

    /// <summary>Distance to the next letter, relative to the font size.</summary>
    public float Advance;

    public readonly bool HasStyle(FontStyles style) => (Styles & style) != 0;
}
