/*
 * Draws a scaffold as flat SVG areas and rods along the two walls that meet at the Min corner.
 * Draw handles each wall from its far end towards that corner and adds the shared corner pole
 * last. DrawWall splits a wall into sections, each with two plank levels and either a cloth or a
 * diagonal rod. Heights are shares of Size.Z above the base, and later shapes cover earlier ones,
 * so the order of calls matters.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>Poles, planks and cloths along the two visible walls of a building.</summary>
internal sealed class Scaffold(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    private const float PoleDistance = 1.3f;
    private const float PlankWidth = 0.4f;

    public override Paint Paint { get; } = part.GetPaint("paint", "bamboo");

    /// <summary>No shadow, because light falls through the scaffold.</summary>
    public override IEnumerable<Vector3> ShadowCorners => [BaseCenter];

    public override void Draw(SolidSvgWriter pen)
    {
        DrawWall(pen, Min with { Y = Max.Y }, Min, Vector3.UnitX * PlankWidth, true);
        DrawWall(pen, Max with { Y = Min.Y }, Min, Vector3.UnitY * PlankWidth, false);
        // DrawWall puts a pole only at the start of each section, so the corner where both walls
        // end still needs one.
        DrawPole(pen, Min);
    }

    /// <param name="start">The far end of the wall.</param>
    /// <param name="inwards">The width of the planks, towards the building.</param>
    private void DrawWall(SolidSvgWriter pen, Vector3 start, Vector3 end, Vector3 inwards, bool isLit)
    {
        var (cloth, planks) = (Part.GetPaint("cloth", "paper"), Part.GetPaint("planks", "timber"));
        (start, end) = (start with { Z = BaseCenter.Z }, end with { Z = BaseCenter.Z });
        // Rounding fits whole sections to the wall: a length of 4 gives 3 sections of about 1.33.
        // At least one is kept, so that a very short wall doesn't lead to a division by zero
        // below.
        var sections = Math.Max(1, (int)MathF.Round(Vector3.Distance(start, end) / PoleDistance));
        for (var i = 0; i < sections; i++)
        {
            var (from, to) = (Vector3.Lerp(start, end, (float)i / sections), Vector3.Lerp(start, end, (i + 1f) / sections));
            foreach (var up in new[] { 0.48f, 0.95f })
            {
                var (a, b) = (from + GetHeightOffset(up), to + GetHeightOffset(up));
                pen.AddArea((isLit ? planks.Light : planks).Hex, [a, b, b + inwards, a + inwards]);
                pen.AddLine(planks.Line.Hex, 1.1f, 0.5f, [a + inwards / 2, b + inwards / 2]);
            }
            DrawPole(pen, from);
            // The lit wall has cloths in sections 0, 2 and so on, the other wall in 1, 3 and so
            // on. A shaded wall with a single section therefore gets only the diagonal rod.
            if ((i + (isLit ? 0 : 1)) % 2 == 0)
                DrawCloth(pen, isLit ? cloth : cloth.Shade, from, to);
            else
                pen.AddRod(Paint, 2.2f, FieldProjection.Project(from + GetHeightOffset(0.06f)), FieldProjection.Project(to + GetHeightOffset(0.92f)));
            pen.AddRod(Paint, 3, FieldProjection.Project(from + GetHeightOffset(0.95f)), FieldProjection.Project(to + GetHeightOffset(0.95f)));
            pen.AddRod(Paint, 3, FieldProjection.Project(from + GetHeightOffset(0.48f)), FieldProjection.Project(to + GetHeightOffset(0.48f)));
        }
    }

    /// <summary>Draws a cloth whose lower edge sags a little.</summary>
    private void DrawCloth(SolidSvgWriter pen, Paint paint, Vector3 from, Vector3 to)
    {
        // Runs back from "to" to "from", so that it continues the upper edge without crossing it.
        // The height share falls from 0.2 at the ends to 0.15 in the middle (i = 3).
        var lower = Enumerable.Range(0, 7).Select(i => Vector3.Lerp(to, from, i / 6f) + GetHeightOffset(0.2f - 0.05f * MathF.Sin(i * MathF.PI / 6)));
        pen.AddArea(pen.DefineVerticalGradient(paint, paint.Mix(paint.Shade, 0.6f)), [from + GetHeightOffset(0.9f), to + GetHeightOffset(0.9f), .. lower]);
        pen.AddLine(paint.Line.Hex, 0.9f, 0.3f, [Vector3.Lerp(from, to, 0.35f) + GetHeightOffset(0.88f), Vector3.Lerp(from, to, 0.4f) + GetHeightOffset(0.25f)]);
        pen.AddLine(paint.Line.Hex, 0.9f, 0.3f, [Vector3.Lerp(from, to, 0.7f) + GetHeightOffset(0.88f), Vector3.Lerp(from, to, 0.66f) + GetHeightOffset(0.3f)]);
    }

    /// <summary>
    /// Poles rise 8% above Size.Z, and so beyond the upper planks at 0.95.
    /// </summary>
    private void DrawPole(SolidSvgWriter pen, Vector3 at) => pen.AddRod(Paint, 5, FieldProjection.Project(at with { Z = BaseCenter.Z }), FieldProjection.Project(at with { Z = BaseCenter.Z + Size.Z * 1.08f }));

    private Vector3 GetHeightOffset(float heightShare) => new(0, 0, Size.Z * heightShare);
}
