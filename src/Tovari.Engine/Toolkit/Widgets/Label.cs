using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Shows a text. Without a size it is as large as the text; with one the text wraps at its width and shrinks to fit, or
/// does what <see cref="Overflow"/> tells. Sizes are right as soon as the text is set, on inactive objects too.
/// </summary>
public partial class Label : Widget
{
    private readonly TextLayout layout = new() { Overflow = TextOverflow.Shrink, Pivot = Pivot.Center };

    /// <summary>The box that the text takes. Setting it sets the <see cref="Limits"/>.</summary>
    public override Vector2 Size
    {
        get => layout.Size;
        set => Limits = value;
    }

    /// <summary>The room that the text has; 0 leaves that side free.</summary>
    [TemplateField]
    public Vector2 Limits
    {
        get => new(layout.Width, layout.Height);
        set => (layout.Width, layout.Height) = (Math.Max(value.X, 0), Math.Max(value.Y, 0));
    }

    /// <summary>That of the letters alone.</summary>
    public override Vector2 NaturalSize => layout.TextSize;

    /// <summary>The lines with the places of letters and links, for carets and taps.</summary>
    public TextLayout Layout => layout;
}
