using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Shows a text. Without a size it is as large as the text; with one the text wraps at its width and shrinks to fit, or
/// does what <see cref="Overflow"/> tells. Sizes are right as soon as the text is set, on inactive objects too.
/// </summary>
public class Label : Widget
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

    // How the text looks: all that a TextLayout can do.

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

    // Letters are drawn for the scale in which the camera shows them and put on whole pixels, so that they are sharp.

    /// <summary>Scales that differ by less than this are one.</summary>
    private const float SameScale = 0.001f;

    private readonly List<Quads> parts = [];
    private int partCount;
    private int builtText = -1;
    private (Vector2 Pixel, float Scale) builtFor;
    private float shownScale;
    private bool isOutdated;

    private protected override Material UsualMaterial => WidgetMaterials.Text;

    private protected override void Draw(DrawList list, float alphaAbove, bool rebuild)
    {
        isOutdated |= rebuild;
        // Lists lie aside, where only their own camera looks. Any other one would have the letters drawn for its scale.
        if (!IsInPicture(list))
            return;
        (rebuild, isOutdated) = (isOutdated, false);
        var view = (Pixel: list.Middle + list.ToPixels(Transform.Position), list.PixelsPerUnit);
        if (rebuild || view != builtFor)
        {
            ChooseScale(list);
            rebuild = true;
        }
        else if (MathF.Abs(layout.PixelsPerUnit - shownScale) > SameScale)
        {
            // Nothing moved since the last picture: the scale has settled.
            layout.PixelsPerUnit = shownScale;
        }

        var batches = layout.Batches;
        if (rebuild || builtText != layout.Version)
        {
            (builtFor, builtText) = (view, layout.Version);
            Build(batches, PixelShift(list, view.Pixel), alphaAbove);
        }
        var (key, clip) = (Key, Panel?.Clip);
        for (var i = 0; i < partCount; i++)
            list.Add(key, parts[i], clip);
    }

    /// <summary>False when no part of the text can be seen.</summary>
    private bool IsInPicture(DrawList list)
    {
        var reach = ((layout.Size + layout.TextSize).Length() + 2 * FontSize) * GetScale(list);
        var place = Vector2.Abs(list.ToPixels(Transform.Position)) - list.Middle;
        return Math.Max(place.X, place.Y) <= reach;
    }

    private float GetScale(DrawList list)
    {
        var m = Transform.LocalToWorld;
        return new Vector3(m.M21, m.M22, m.M23).Length() * list.PixelsPerUnit;
    }

    /// <summary>
    /// A label that is being scaled keeps its letters, for they would have to be drawn anew in every frame. One that
    /// appears in the middle of an opening window takes the scale that it will have at the end.
    /// </summary>
    private void ChooseScale(DrawList list)
    {
        var scale = GetScale(list);
        if (shownScale == 0)
            layout.PixelsPerUnit = Root is { } root ? root.Transform.LocalScale.Y * list.PixelsPerUnit : scale;
        else if (MathF.Abs(scale - shownScale) <= SameScale)
            layout.PixelsPerUnit = scale;
        shownScale = scale;
    }

    /// <summary>The way through the world to the next whole pixel; none for a turned or still growing text.</summary>
    private Vector3 PixelShift(DrawList list, Vector2 pixel)
    {
        var right = list.Middle + list.ToPixels(Transform.TransformPoint(Vector3.UnitX)) - pixel;
        var isUpright = right.X > 0 && MathF.Abs(right.Y) < right.X * SameScale;
        if (!isUpright || MathF.Abs(layout.PixelsPerUnit - shownScale) > SameScale)
            return Vector3.Zero;
        return list.FromPixels(new Vector2(MathF.Round(pixel.X), MathF.Round(pixel.Y)) - pixel);
    }

    private void Build(ReadOnlySpan<TextBatch> batches, Vector3 shift, float alphaAbove)
    {
        var toWorld = Transform.LocalToWorld * Matrix4x4.CreateTranslation(shift);
        for (partCount = 0; partCount < batches.Length; partCount++)
        {
            if (partCount == parts.Count)
                parts.Add(new Quads());
            var (batch, part) = (batches[partCount], parts[partCount]);
            part.Clear();
            (part.Texture, part.Material, part.Values) = (batch.Texture, ShownMaterial, Values);
            batch.Vertices.CopyTo(part.Add(batch.Vertices.Length / 4));
            part.Transform(toWorld);
            Fade(part, alphaAbove);
        }
    }
}
