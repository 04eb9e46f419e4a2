namespace Tovari.Engine;

/// <summary>
/// A part of a text that is drawn with one texture: quads of four corners each, clockwise from the bottom left, in the text's own units.
/// </summary>
public sealed class TextBatch
{
    private Vertex[] vertices = new Vertex[64];
    private int count;

    public Texture Texture { get; internal set; } = null!;

    public ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, count);

    /// <summary>The pass that started the batch. Later passes are drawn over earlier ones.</summary>
    internal TextPass Pass { get; set; }

    internal void Clear() => count = 0;

    /// <summary>Adds a quad and returns its four corners, which the caller must set.</summary>
    internal Span<Vertex> AddQuad()
    {
        if (count + 4 > vertices.Length)
            Array.Resize(ref vertices, vertices.Length * 2);
        count += 4;
        return vertices.AsSpan(count - 4, 4);
    }
}
