using System.Numerics;

namespace Tovari.Engine;

/// <summary>How the text looks. Colours cost no new lines, only new corners.</summary>
public sealed partial class TextLayout
{
    private const float SmallestScale = 0.01f;

    /// <summary>Null is the empty text.</summary>
    public string? Text { get; set => Reflow(ref field, value); }

    /// <summary>Null takes <see cref="Font.Sans"/>.</summary>
    public Font? Font { get; set => Reflow(ref field, value); }

    /// <summary>Height of a line in units.</summary>
    public float FontSize { get; set => Reflow(ref field, value); } = 20;

    public bool Bold { get; set => Reflow(ref field, value); }

    public bool Italic { get; set => Reflow(ref field, value); }

    /// <summary>Off shows tags as they are written.</summary>
    public bool Markup { get; set => Reflow(ref field, value); } = true;

    /// <summary>The widest a line may be; 0 sets no limit.</summary>
    public float Width { get; set => Reflow(ref field, value); }

    /// <summary>0 sets no limit.</summary>
    public float Height { get; set => Reflow(ref field, value); }

    /// <summary>0 sets no limit. With 1 lines never wrap.</summary>
    public int MaxLines { get; set => Reflow(ref field, value); }

    public TextOverflow Overflow { get; set => Reflow(ref field, value); } = TextOverflow.Resize;

    /// <summary>The point of the box that lies on 0,0.</summary>
    public Pivot Pivot { get; set => Reflow(ref field, value); }

    /// <summary>Where the text stands in its box; null follows the pivot.</summary>
    public Pivot? Alignment { get; set => Reflow(ref field, value); }

    /// <summary>From line to line, as a share of the font size.</summary>
    public float LineSpacing { get; set => Reflow(ref field, value); } = 1.2f;

    /// <summary>Added between letters, as a share of the font size.</summary>
    public float LetterSpacing { get; set => Reflow(ref field, value); }

    /// <summary>
    /// Pixels on the screen that one unit takes: letters are drawn for just this scale, and look sharp when the origin
    /// lies on a whole pixel. Sizes and lines don't depend on it. While an animation scales the text, leave it.
    /// </summary>
    public float PixelsPerUnit { get; set => Repaint(ref field, Math.Max(value, SmallestScale)); } = 1;

    /// <summary>Colours of the markup are multiplied by it.</summary>
    public Color Color { get; set => Repaint(ref field, value); } = Color.White;

    /// <summary>Multiplies the upper edge of every line; white leaves it as it is.</summary>
    public Color GradientTop { get; set => Repaint(ref field, value); } = Color.White;

    public Color GradientBottom { get; set => Repaint(ref field, value); } = Color.White;

    public Color OutlineColor { get; set => Repaint(ref field, value); } = Color.Black;

    /// <summary>In units; 0 draws no outline.</summary>
    public float OutlineWidth { get; set => Repaint(ref field, value); }

    /// <summary>Clear draws no shadow.</summary>
    public Color ShadowColor { get; set => Repaint(ref field, value); } = Color.Clear;

    /// <summary>In units, y upwards.</summary>
    public Vector2 ShadowOffset { get; set => Repaint(ref field, value); } = new(1, -1);

    private void Reflow<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        flowed = painted = false;
    }

    private void Repaint<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        painted = false;
    }
}
