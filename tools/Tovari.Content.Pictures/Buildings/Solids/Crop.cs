/*
 * Draws a block of plants as two visible sides and a top whose edges zigzag between low and high
 * tips. GetPlantTips supplies the same points for the sides and the top, so the faces join without
 * gaps. Rows and fruit are painted over them afterwards.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>A crop with ragged edges: wheat, or a row of vines if it has the attribute "fruit".</summary>
internal sealed class Crop(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    /// <summary>
    /// Approximate distance between neighbouring tips, in cells.
    /// </summary>
    private const float TipSpacing = 0.22f;

    public override Paint Paint { get; } = part.GetPaint("paint", "straw");

    public override void Draw(SolidSvgWriter pen)
    {
        // Only x and y of these corners matter, because GetPlantTips replaces the height.
        var (left, front, right, back) = (Min with { Y = Max.Y }, Min, Max with { Y = Min.Y }, Max);
        DrawSide(pen, GetPlantTips(left, front), Paint);
        DrawSide(pen, GetPlantTips(front, right), Paint.Shade);
        pen.AddArea(Paint.Light.Mix(Paint, 0.3f).Hex, GetPlantTips(left, front).Concat(GetPlantTips(front, right)).Concat(GetPlantTips(right, back)).Concat(GetPlantTips(back, left)));
        DrawRows(pen);
        if (Part.HasAttribute("fruit"))
            DrawFruit(pen, Part.GetPaint("fruit", "violet"));
    }

    /// <summary>Returns the ragged upper edge of the plants between two corners.</summary>
    private List<Vector3> GetPlantTips(Vector3 start, Vector3 end)
    {
        // The number of steps is even, so both ends are low tips and adjoining edges meet at the
        // same point. An edge of length 1 gets 4 steps.
        var count = Math.Max(1, (int)(Vector3.Distance(start with { Z = 0 }, end with { Z = 0 }) / TipSpacing / 2)) * 2;
        return [.. Enumerable.Range(0, count + 1).Select(i => Vector3.Lerp(start, end, (float)i / count) with { Z = BaseCenter.Z + Size.Z * (i % 2 == 0 ? 0.86f : 1.05f) })];
    }

    private void DrawSide(SolidSvgWriter pen, List<Vector3> tips, Paint paint)
    {
        // The two added points close the side along the ground, from the end back to the start.
        pen.AddArea(pen.DefineVerticalGradient(paint, paint.Shade), [.. tips, tips[^1] with { Z = BaseCenter.Z }, tips[0] with { Z = BaseCenter.Z }]);
        foreach (var tip in tips.Where((_, i) => i % 2 == 0))
            pen.AddLine(paint.Line.Hex, 0.9f, 0.35f, [tip, tip with { Z = BaseCenter.Z }]);
    }

    /// <summary>Draws the rows of plants from back to front.</summary>
    private void DrawRows(SolidSvgWriter pen)
    {
        var rows = (int)MathF.Round(Size.Y / 0.55f);
        var shade = Part.GetPaint("rows", Paint.Mix(Paint.Shade, 0.35f)).Hex;
        // Row 0 is left out because it would lie on the front edge. A depth of 2 gives 4 rows and
        // thus 3 strips, at 1.5, 1 and 0.5 from the front.
        for (var row = rows - 1; row > 0; row--)
        {
            var y = Min.Y + Size.Y * row / rows;
            var tips = Enumerable.Range(0, (int)(Size.X / TipSpacing)).Select(i => new Vector3(Min.X + (i + 0.5f) * TipSpacing, y + (i % 2 == 0 ? -0.06f : 0.12f), Max.Z)).ToList();
            // The ragged far edge is joined to a straight near edge, reversed so that the outline
            // doesn't cross itself.
            pen.AddOverlay(shade, 0.75f, tips.Concat(tips.AsEnumerable().Reverse().Select(p => p with { Y = y - 0.16f })));
        }
    }

    private void DrawFruit(SolidSvgWriter pen, Paint fruit)
    {
        // "bunches" is a number per cell of width: 2 cells with the default give 2 bunches on the
        // top and 2 at the front.
        var count = (int)(Size.X * Part.Read("bunches", 1.2f));
        for (var i = 0; i < count; i++)
        {
            DrawBunch(pen, fruit, new Vector3(Min.X + (i + 0.3f) * Size.X / count, Min.Y + Size.Y * 0.5f, Max.Z));
            DrawBunch(pen, fruit, new Vector3(Min.X + (i + 0.75f) * Size.X / count, Min.Y, BaseCenter.Z + Size.Z * 0.78f));
        }
    }

    private static void DrawBunch(SolidSvgWriter pen, Paint fruit, Vector3 place)
    {
        var at = FieldProjection.Project(place);
        // Three passes over the grapes keep the dark rims below all the coloured discs, so the
        // bunch gets one common outline.
        var grapes = new Vector2[] { new(-6.5f, -4), new(6.5f, -4), new(0, -5), new(-3.4f, 4), new(3.6f, 4), new(0, 11) };
        foreach (var grape in grapes)
            pen.AddDot(fruit.Line.Hex, at + grape, 6.2f);
        foreach (var grape in grapes)
            pen.AddDot(fruit.Hex, at + grape, 5);
        foreach (var grape in grapes)
            pen.AddDot(fruit.Light.Hex, at + grape - new Vector2(1.5f, 1.5f), 2, 0.8f);
    }
}
