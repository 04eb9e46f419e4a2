using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Shows a text. Without a size it is as large as the text; with one the text wraps at its width and shrinks to fit, or
/// does what <see cref="Overflow"/> tells. Sizes are right as soon as the text is set, on inactive objects too.
/// </summary>
public partial class Label : Widget
{
    private readonly TextLayout layout = new() { Overflow = TextOverflow.Shrink, Pivot = Pivot.Center };

    /// <summary>That of the box that the text takes. Setting it limits the text; 0 sets it free again.</summary>
    public override float Width
    {
        get => layout.Size.X;
        set => layout.Width = Math.Max(value, 0);
    }

    /// <summary>That of the box that the text takes. Setting it limits the text; 0 sets it free again.</summary>
    public override float Height
    {
        get => layout.Size.Y;
        set => layout.Height = Math.Max(value, 0);
    }

    /// <summary>The room that the text has; 0 leaves that side free.</summary>
    [TemplateField]
    public Vector2 Limits
    {
        get => new(layout.Width, layout.Height);
        set => Size = value;
    }

    /// <summary>That of the letters alone.</summary>
    public override Vector2 NaturalSize => layout.TextSize;

    /// <summary>The lines with the places of letters and links, for carets and taps.</summary>
    public TextLayout Layout => layout;

    /// <summary>Lets the label be as large as its text, whatever comes to stand in it.</summary>
    public override void MakePixelPerfect() => Limits = Vector2.Zero;
}
