using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Shows a text. Without <see cref="Limits"/>, the label is as large as the text. By default, a text that is too wide wraps, and shrinks if it still
/// doesn't fit. Sizes are correct as soon as the text is set, even on inactive objects.
/// </summary>
public class Label : Widget
{
    private readonly TextLayout layout = new() { Overflow = TextOverflow.Shrink, Pivot = Pivot.Center };

    /// <summary>The label's width. Setting it changes <see cref="Limits"/>.</summary>
    public override float Width
    {
        get => layout.Size.X;
        set => layout.Width = Math.Max(value, 0);
    }

    /// <summary>The label's height. Setting it changes <see cref="Limits"/>.</summary>
    public override float Height
    {
        get => layout.Size.Y;
        set => layout.Height = Math.Max(value, 0);
    }

    /// <summary>The available width and height; 0 for no limit. <see cref="Overflow"/> determines how a larger text is shown.</summary>
    [TemplateField]
    public Vector2 Limits
    {
        get => new(layout.Width, layout.Height);
        set => Size = value;
    }

    /// <summary>The size of the text alone, without the empty rest of its box.</summary>
    public override Vector2 NaturalSize => layout.TextSize;

    /// <summary>The layout of the text, for example to find the position of the caret or the link at a point.</summary>
    public TextLayout Layout => layout;

    /// <summary>Removes the <see cref="Limits"/>, so that the label is as large as its text.</summary>
    public override void MakePixelPerfect() => Limits = Vector2.Zero;

    // Properties of the text, which are stored in the layout.

    /// <summary>Null is treated as empty.</summary>
    [TemplateField]
    public string? Text { get => layout.Text; set => layout.Text = value; }

    /// <summary>Null for <see cref="Font.Sans"/>.</summary>
    [TemplateField]
    public Font? Font { get => layout.Font; set => layout.Font = value; }

    /// <summary>Height of a line in units, unless the text has to shrink.</summary>
    [TemplateField]
    public float FontSize { get => layout.FontSize; set => layout.FontSize = value; }

    [TemplateField]
    public bool Bold { get => layout.Bold; set => layout.Bold = value; }

    [TemplateField]
    public bool Italic { get => layout.Italic; set => layout.Italic = value; }

    /// <summary>Whether tags such as "[d31631]" are interpreted. Otherwise they are displayed as text.</summary>
    [TemplateField]
    public bool Markup { get => layout.Markup; set => layout.Markup = value; }

    /// <summary>0 sets no limit. If this is 1, the text never wraps.</summary>
    [TemplateField]
    public int MaxLines { get => layout.MaxLines; set => layout.MaxLines = value; }

    [TemplateField]
    public TextOverflow Overflow { get => layout.Overflow; set => layout.Overflow = value; }

    [TemplateField]
    public override Pivot Pivot { get => layout.Pivot; set => layout.Pivot = value; }

    /// <summary>The position of the text in its box; null for the same position as the pivot.</summary>
    [TemplateField]
    public Pivot? Alignment { get => layout.Alignment; set => layout.Alignment = value; }

    /// <summary>Distance from line to line, as a share of the font size.</summary>
    [TemplateField]
    public float LineSpacing { get => layout.LineSpacing; set => layout.LineSpacing = value; }

    /// <summary>Additional space between letters, as a share of the font size.</summary>
    [TemplateField]
    public float LetterSpacing { get => layout.LetterSpacing; set => layout.LetterSpacing = value; }

    /// <summary>The colour of letters without a colour in the markup. Its alpha applies to all letters.</summary>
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

    /// <summary>Transparent for no shadow.</summary>
    [TemplateField]
    public Color ShadowColor { get => layout.ShadowColor; set => layout.ShadowColor = value; }

    /// <summary>In units, y upwards.</summary>
    [TemplateField]
    public Vector2 ShadowOffset { get => layout.ShadowOffset; set => layout.ShadowOffset = value; }

    // Letters are rasterized for the scale at which the camera shows them and aligned to whole pixels, so that they are sharp.

    /// <summary>Smaller differences between two scales are ignored, and so are smaller slopes of the text.</summary>
    private const float ScaleTolerance = 0.001f;

    /// <summary>How much labels outside the UI, such as those above buildings, may grow before their letters are rasterized again.</summary>
    private const float MaxGrowth = 1.25f;

    private readonly List<Quads> parts = [];
    private int usedPartCount;
    private int builtTextVersion = -1;

    /// <summary>The label's position in the camera's picture, in pixels, and the camera's pixels per unit when the geometry was last built.</summary>
    private (Vector2 PixelPosition, float PixelsPerUnit) builtView;

    /// <summary>
    /// The label's last scale in the camera's picture, in pixels per unit; 0 before it is first drawn. The letters are rasterized for
    /// this scale as soon as it stops changing.
    /// </summary>
    private float lastScale;

    /// <summary>Whether the geometry must be rebuilt when a camera next shows the label.</summary>
    private bool isRebuildPending;

    private protected override Material DefaultMaterial => WidgetMaterials.Text;

    private protected override void Draw(DrawList list, float parentAlpha, bool rebuild)
    {
        isRebuildPending |= rebuild;
        // Ignores cameras that don't show the label. Otherwise its letters would be rasterized for the scale of these cameras, too. For example, the
        // contents of a ScrollCamera are outside the view of the window's camera.
        if (!IsInView(list))
            return;
        (rebuild, isRebuildPending) = (isRebuildPending, false);
        var view = (PixelPosition: list.Middle + list.ToPixels(Transform.Position), list.PixelsPerUnit);
        if (rebuild || view != builtView)
        {
            UpdateScale(list);
            rebuild = true;
        }
        else if (MathF.Abs(layout.PixelsPerUnit - lastScale) > ScaleTolerance)
        {
            // Nothing has moved since the last frame, so the scale is final.
            layout.PixelsPerUnit = lastScale;
        }

        var batches = layout.Batches;
        if (rebuild || builtTextVersion != layout.Version)
        {
            (builtView, builtTextVersion) = (view, layout.Version);
            Build(batches, GetPixelShift(list, view.PixelPosition), parentAlpha);
        }
        var (key, clip) = (Key, Panel?.Clip);
        for (var i = 0; i < usedPartCount; i++)
            list.Add(key, parts[i], clip);
    }

    /// <summary>Returns whether the text may be in the camera's view. This test isn't exact near the edges.</summary>
    private bool IsInView(DrawList list)
    {
        var reach = ((layout.Size + layout.TextSize).Length() + 2 * FontSize) * GetScale(list);
        var distanceBeyondEdge = Vector2.Abs(list.ToPixels(Transform.Position)) - list.Middle;
        return Math.Max(distanceBeyondEdge.X, distanceBeyondEdge.Y) <= reach;
    }

    /// <summary>Returns the pixels per unit of the label in the camera's picture, measured along the label's height.</summary>
    private float GetScale(DrawList list)
    {
        var m = Transform.LocalToWorld;
        return new Vector3(m.M21, m.M22, m.M23).Length() * list.PixelsPerUnit;
    }

    /// <summary>
    /// Updates the scale at which letters are rasterized, but not while the label is being scaled, because they would be rasterized again in every
    /// frame. Labels outside the UI don't wait that long, because a camera may approach them for seconds. The first scale is that of the UI's root,
    /// because the window of a new label may still be growing.
    /// </summary>
    private void UpdateScale(DrawList list)
    {
        var scale = GetScale(list);
        if (lastScale == 0)
            layout.PixelsPerUnit = Root is { } root ? root.Transform.LocalScale.Y * list.PixelsPerUnit : scale;
        else if (MathF.Abs(scale - lastScale) <= ScaleTolerance || Root == null && scale > layout.PixelsPerUnit * MaxGrowth)
            layout.PixelsPerUnit = scale;
        lastScale = scale;
    }

    /// <summary>
    /// Returns the movement, in world coordinates, that aligns the label with whole pixels. Zero while the label is rotated or being scaled.
    /// </summary>
    private Vector3 GetPixelShift(DrawList list, Vector2 positionInPixels)
    {
        var textDirection = list.Middle + list.ToPixels(Transform.LocalToWorldPoint(Vector3.UnitX)) - positionInPixels;
        var isUpright = textDirection.X > 0 && MathF.Abs(textDirection.Y) < textDirection.X * ScaleTolerance;
        if (!isUpright || MathF.Abs(layout.PixelsPerUnit - lastScale) > ScaleTolerance)
            return Vector3.Zero;
        return list.ToWorldMovement(new Vector2(MathF.Round(positionInPixels.X), MathF.Round(positionInPixels.Y)) - positionInPixels);
    }

    private void Build(ReadOnlySpan<TextBatch> batches, Vector3 shift, float parentAlpha)
    {
        var toWorld = Transform.LocalToWorld * Matrix4x4.CreateTranslation(shift);
        for (usedPartCount = 0; usedPartCount < batches.Length; usedPartCount++)
        {
            if (usedPartCount == parts.Count)
                parts.Add(new Quads());
            var (batch, part) = (batches[usedPartCount], parts[usedPartCount]);
            part.Clear();
            (part.Texture, part.Material, part.Values) = (batch.Texture, ShownMaterial, Values);
            batch.Vertices.CopyTo(part.Add(batch.Vertices.Length / 4));
            part.Transform(toWorld);
            Fade(part, parentAlpha);
        }
    }
}
