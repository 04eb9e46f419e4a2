using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Letters are drawn for the scale in which the camera shows them and put on whole pixels, so that they are sharp.
/// </summary>
public partial class Label
{
    /// <summary>Scales that differ by less than this are one.</summary>
    private const float SameScale = 0.001f;

    private readonly List<Quads> parts = [];
    private int partCount;
    private int builtText = -1;
    private (Vector2 Pixel, float Scale) builtFor;
    private float shownScale;

    private protected override Material UsualMaterial => WidgetMaterials.Text;

    private protected override void Draw(DrawList list, float alphaAbove, bool rebuild)
    {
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

    /// <summary>
    /// A label that is being scaled keeps its letters, for they would have to be drawn anew in every frame. One that
    /// appears in the middle of an opening window takes the scale that it will have at the end.
    /// </summary>
    private void ChooseScale(DrawList list)
    {
        var m = Transform.LocalToWorld;
        var scale = new Vector3(m.M21, m.M22, m.M23).Length() * list.PixelsPerUnit;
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
