using System.Numerics;

namespace Tovari.Engine;

/// <summary>How the text looks: all that a <see cref="TextLayout"/> can do.</summary>
public partial class Label
{
    /// <summary>Null is the empty text.</summary>
    [TemplateField]
    public string? Text { get => layout.Text; set => layout.Text = value; }

    /// <summary>Null takes <see cref="Font.Sans"/>.</summary>
    [TemplateField]
    public Font? Font { get => layout.Font; set => layout.Font = value; }

    /// <summary>Height of a line in units.</summary>
    [TemplateField]
    public float FontSize { get => layout.FontSize; set => layout.FontSize = value; }

    [TemplateField]
    public bool Bold { get => layout.Bold; set => layout.Bold = value; }

    [TemplateField]
    public bool Italic { get => layout.Italic; set => layout.Italic = value; }

    /// <summary>Off shows tags such as "[d31631]" as they are written.</summary>
    [TemplateField]
    public bool Markup { get => layout.Markup; set => layout.Markup = value; }

    /// <summary>0 sets no limit. With 1 lines never wrap.</summary>
    [TemplateField]
    public int MaxLines { get => layout.MaxLines; set => layout.MaxLines = value; }

    [TemplateField]
    public TextOverflow Overflow { get => layout.Overflow; set => layout.Overflow = value; }

    [TemplateField]
    public override Pivot Pivot { get => layout.Pivot; set => layout.Pivot = value; }

    /// <summary>Where the text stands in its box; null follows the pivot.</summary>
    [TemplateField]
    public Pivot? Alignment { get => layout.Alignment; set => layout.Alignment = value; }

    /// <summary>From line to line, as a share of the font size.</summary>
    [TemplateField]
    public float LineSpacing { get => layout.LineSpacing; set => layout.LineSpacing = value; }

    /// <summary>Added between letters, as a share of the font size.</summary>
    [TemplateField]
    public float LetterSpacing { get => layout.LetterSpacing; set => layout.LetterSpacing = value; }

    /// <summary>Colours of the markup are multiplied by it.</summary>
    [TemplateField]
    public override Color Color { get => layout.Color; set => layout.Color = value; }

    [TemplateField]
    public Color GradientTop { get => layout.GradientTop; set => layout.GradientTop = value; }

    [TemplateField]
    public Color GradientBottom { get => layout.GradientBottom; set => layout.GradientBottom = value; }

    [TemplateField]
    public Color OutlineColor { get => layout.OutlineColor; set => layout.OutlineColor = value; }

    /// <summary>In units; 0 draws no outline.</summary>
    [TemplateField]
    public float OutlineWidth { get => layout.OutlineWidth; set => layout.OutlineWidth = value; }

    /// <summary>Clear draws no shadow.</summary>
    [TemplateField]
    public Color ShadowColor { get => layout.ShadowColor; set => layout.ShadowColor = value; }

    /// <summary>In units, y upwards.</summary>
    [TemplateField]
    public Vector2 ShadowOffset { get => layout.ShadowOffset; set => layout.ShadowOffset = value; }
}
