using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A text cut into lines and turned into quads. Set what you like, then read: sizes, lines and quads are always up to
/// date, and a label that changes every frame reuses the buffers of the last one.
/// </summary>
public sealed partial class TextLayout
{
    private bool flowed;
    private bool painted;

    /// <summary>The box that the text takes, by its limits and <see cref="Overflow"/>.</summary>
    public Vector2 Size => throw new NotImplementedException();

    /// <summary>Just the letters: the widest line, and all lines from the first top to the last foot.</summary>
    public Vector2 TextSize => throw new NotImplementedException();

    /// <summary><see cref="FontSize"/>, or less when the text had to shrink.</summary>
    public float ShownFontSize => throw new NotImplementedException();

    public ReadOnlySpan<TextLine> Lines => throw new NotImplementedException();

    /// <summary>
    /// What to draw, in this order. Ask in every frame in which the text is drawn: letters move to other textures when
    /// memory is short.
    /// </summary>
    public IReadOnlyList<TextBatch> Batches => throw new NotImplementedException();

    /// <summary>Rises when <see cref="Batches"/> has new corners.</summary>
    public int Version => painted && flowed ? 1 : throw new NotImplementedException();

    /// <summary>Foot of the caret in front of that UTF-16 unit of the text.</summary>
    public Vector2 CaretAt(int index) => throw new NotImplementedException();

    /// <summary>The place in the text that is nearest to a point, for a caret set by a click.</summary>
    public int IndexAt(Vector2 point) => throw new NotImplementedException();

    /// <summary>The address of the link under a point, or null.</summary>
    public string? LinkAt(Vector2 point) => throw new NotImplementedException();
}
