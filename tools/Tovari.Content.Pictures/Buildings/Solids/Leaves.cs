/*
 * Draws foliage as overlapping ellipses in up to three tones, all placed by one table of clumps.
 * Draw paints whole passes from dark to light, and its local function Circle scales each clump to
 * the size of the part.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>A bush, or the crown of a tree.</summary>
internal sealed class Leaves(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    /// <summary>The circles that make up the leaves: x, y (upwards from the base) and radius, relative to half the size.</summary>
    private static readonly Vector3[] Clumps =
    [
        new(-0.55f, 0.55f, 0.45f), new(0.55f, 0.6f, 0.42f), new(0, 0.8f, 0.42f), new(-0.4f, 1.15f, 0.45f), new(0.38f, 1.2f, 0.42f), new(0, 1.5f, 0.42f),
    ];

    public override Paint Paint { get; } = part.GetPaint("paint", "leaf");

    /// <summary>
    /// Two rings narrower than the crown, on the ground and at 70% of the height, stand in for the
    /// uneven leaves.
    /// </summary>
    public override IEnumerable<Vector3> ShadowCorners => GetCircle(Size.X * 0.45f, 0).Concat(GetCircle(Size.X * 0.45f, Size.Z * 0.7f));

    public override void Draw(SolidSvgWriter pen)
    {
        var (at, size) = (FieldProjection.Project(BaseCenter), new Vector2(Size.X * 25, Size.Z * 18));
        // Each tone is finished for all clumps before the next begins; otherwise the shade of one
        // clump would cover the lit part of its neighbour.
        foreach (var clump in Clumps)
            Circle(Paint.Shade, clump, 1, Vector2.Zero, true);
        foreach (var clump in Clumps)
            Circle(Paint, clump, 0.78f, new Vector2(-0.12f, -0.14f), false);
        // Skips the three lowest clumps, so only the upper ones get highlights.
        foreach (var clump in Clumps.Skip(3))
            Circle(Paint.Light, clump, 0.36f, new Vector2(-0.36f, -0.4f), false);
        if (Part.HasAttribute("fruit"))
        {
            var fruit = Part.GetPaint("fruit", "vermilion");
            foreach (var clump in Clumps)
                pen.AddDot(fruit.Hex, at + new Vector2(clump.X * 0.8f, -clump.Y) * size, 2.4f);
        }

        void Circle(Paint paint, Vector3 clump, float scale, Vector2 shift, bool isArea)
        {
            // The shift grows with the clump's radius, so a lit circle stays inside its shade:
            // 0.78 * 1.1 + 0.18 is about 1.04, below 1.1.
            var middle = at + (new Vector2(clump.X, -clump.Y) + shift * clump.Z) * size;
            Vector2[] outline = [.. Enumerable.Range(0, 16).Select(i => middle + new Vector2(MathF.Cos(i * MathF.Tau / 16), MathF.Sin(i * MathF.Tau / 16)) * size * clump.Z * scale * 1.1f)];
            if (isArea)
                pen.AddArea(paint.Hex, outline);
            else
                pen.AddOverlay(paint.Hex, 1, outline);
        }
    }
}
