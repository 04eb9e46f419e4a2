using System.Numerics;

namespace Tovari.Engine;

/// <summary>The properties of the text. Changing a colour creates new quads, but doesn't break the lines again.</summary>
public sealed partial class TextLayout
{
    /// <summary>Prevents a division by 0.</summary>
    private const float MinPixelsPerUnit = 0.01f;

    /// <summary>Null is the empty text.</summary>
    public string? Text { get; set => SetAndReflow(ref field, value); }

    /// <summary>Null for <see cref="Font.Sans"/>.</summary>
    public Font? Font { get; set => SetAndReflow(ref field, value); }

    /// <summary>Height of a line in units.</summary>
    public float FontSize { get; set => SetAndReflow(ref field, value); } = 20;

    public bool Bold { get; set => SetAndReflow(ref field, value); }

    public bool Italic { get; set => SetAndReflow(ref field, value); }

    /// <summary>Whether tags are interpreted. Otherwise they are shown as text.</summary>
    public bool Markup { get; set => SetAndReflow(ref field, value); } = true;

    /// <summary>The available width; 0 for no limit. <see cref="Overflow"/> determines how a larger text is shown.</summary>
    public float Width { get; set => SetAndReflow(ref field, value); }

    /// <summary>The available height; 0 for no limit. <see cref="Overflow"/> determines how a larger text is shown.</summary>
    public float Height { get; set => SetAndReflow(ref field, value); }

    /// <summary>0 for no limit. With 1, lines are never wrapped.</summary>
    public int MaxLines { get; set => SetAndReflow(ref field, value); }

    public TextOverflow Overflow { get; set => SetAndReflow(ref field, value); } = TextOverflow.Resize;

    /// <summary>The point of the box that is at 0,0.</summary>
    public Pivot Pivot { get; set => SetAndReflow(ref field, value); }

    /// <summary>The position of the text in its box; null for the same position as <see cref="Pivot"/>.</summary>
    public Pivot? Alignment { get; set => SetAndReflow(ref field, value); }

    /// <summary>The distance from one line to the next, relative to the font size.</summary>
    public float LineSpacing { get; set => SetAndReflow(ref field, value); } = 1.2f;

    /// <summary>Additional space between letters, relative to the font size.</summary>
    public float LetterSpacing { get; set => SetAndReflow(ref field, value); }

    /// <summary>
    /// The number of screen pixels per unit. Letters are drawn for this scale, and are sharp if the origin is on a whole pixel. Doesn't affect sizes
    /// and line breaks. Don't change it while an animation scales the text, because the letters would be drawn again for each scale.
    /// </summary>
    public float PixelsPerUnit { get; set => SetAndRepaint(ref field, Math.Max(value, MinPixelsPerUnit)); } = 1;

    /// <summary>The colour of letters without a colour in the markup. Its alpha applies to all letters.</summary>
    public Color Color { get; set => SetAndRepaint(ref field, value); } = Color.White;

    /// <summary>The colour of the letters is multiplied by this one at the top of each line; white for no change.</summary>
    public Color GradientTop { get; set => SetAndRepaint(ref field, value); } = Color.White;

    public Color GradientBottom { get; set => SetAndRepaint(ref field, value); } = Color.White;

    public Color OutlineColor { get; set => SetAndRepaint(ref field, value); } = Color.Black;

    /// <summary>In units; 0 for no outline.</summary>
    public float OutlineWidth { get; set => SetAndRepaint(ref field, value); }

    /// <summary>Transparent for no shadow.</summary>
    public Color ShadowColor { get; set => SetAndRepaint(ref field, value); } = Color.Clear;

    /// <summary>In units, y upwards.</summary>
    public Vector2 ShadowOffset { get; set => SetAndRepaint(ref field, value); } = new(1, -1);

    private void SetAndReflow<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        areLinesCurrent = areQuadsCurrent = false;
    }

    private void SetAndRepaint<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        areQuadsCurrent = false;
    }
}
