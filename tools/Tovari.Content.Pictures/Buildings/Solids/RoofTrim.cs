using System.Numerics;

namespace Tovari.Content;

/// <summary>Draws the eaves and ridges of a roof, and the ornaments on them.</summary>
internal sealed class RoofTrim(SolidSvgWriter pen, BuildingPart part, RoofShape shape, Paint roofPaint, bool isThatch)
{
    /// <summary>The thickness of the roof, in cells.</summary>
    private readonly float thickness = isThatch ? 0.26f : 0.13f;

    private readonly Paint ridgePaint = part.GetPaint("ridge", isThatch ? roofPaint.Shade : roofPaint.Light.Mix(roofPaint, 0.5f)).Mix(RoofSnow.LitPaint, part.IsWinter ? 0.7f : 0);

    /// <summary>Draws the lower edge of a near slope, with the round ends of tiles or with cut straw.</summary>
    public void DrawEaves(bool isAtRidgeEnd, bool isLit)
    {
        var paint = part.GetPaint("edge", isThatch ? roofPaint.Light : roofPaint.Line.Mix(roofPaint, 0.35f));
        if (!isLit)
            paint = paint.Shade;
        pen.AddArea(paint.Hex, shape.GetEavesLine(isAtRidgeEnd, 0).Concat(shape.GetEavesLine(isAtRidgeEnd, -thickness).Reverse()));
        var count = Math.Max(3, (int)((isAtRidgeEnd ? shape.HalfRim.Y : shape.HalfRim.X) * 2 / (isThatch ? 0.16f : 0.34f)));
        for (var i = 1; i < count; i++)
        {
            var at = shape.GetSlopePoint(-1, i * 2f / count - 1, 1, isAtRidgeEnd);
            if (isThatch)
                pen.AddLine(paint.Line.Hex, 0.9f, 0.35f, [at - new Vector3(0, 0, 0.03f), at - new Vector3(0, 0, thickness * (0.6f + i * 3 % 5 * 0.1f))]);
            else
                pen.AddDot(paint.Light.Hex, FieldProjection.Project(at - new Vector3(0, 0, thickness * 0.5f)), 1.7f, 0.8f);
        }
    }

    /// <summary>Draws the raised edge from the ridge to a corner.</summary>
    public void DrawHip(int side, int along)
    {
        var hip = shape.GetHip(side, along);
        pen.AddRod(ridgePaint, 2.6f, hip);
        pen.AddRod(ridgePaint, 3.4f, hip[^1], hip[^1] + new Vector2(0, -1.5f));
    }

    public void DrawRidges(float height)
    {
        if (!isThatch)
        {
            // The edge to the far corner isn't drawn here, because the near slopes can cover it.
            foreach (var (side, along) in new[] { (-1, 1), (1, -1), (-1, -1) })
                DrawHip(side, along);
        }
        // A roof with an area at the top has no ridge there.
        if (shape.HalfRidge.Y > 0)
            return;
        var ends = new[] { -1, 1 }.Select(end => FieldProjection.Project(shape.GetPoint(end * shape.HalfRidge.X, 0, height))).ToArray();
        if (isThatch)
            DrawCrossedPoles(1, height);
        pen.AddRod(ridgePaint, isThatch ? 6 : 4.6f, ends);
        if (isThatch)
            DrawCrossedPoles(-1, height);
        if (part.HasAttribute("crest"))
        {
            var turn = ends[0].X < ends[1].X ? 1 : -1;
            DrawRidgeOrnament(ends[0], -turn);
            DrawRidgeOrnament(ends[1], turn);
        }
    }

    /// <summary>Draws the two crossed poles that hold the straw at one end of the ridge.</summary>
    private void DrawCrossedPoles(int end, float height)
    {
        foreach (var side in new[] { 1, -1 })
            pen.AddRod(part.GetPaint("boards", "timber"), 2.6f, At(0.22f * side, -0.16f), At(-0.2f * side, 0.34f));

        Vector2 At(float across, float up) => FieldProjection.Project(shape.GetPoint(end * shape.HalfRidge.X * 0.94f, across, height + up));
    }

    /// <summary>Draws a horn at one end of the ridge.</summary>
    /// <param name="turn">-1 for the end on the left of the screen, 1 for the one on the right.</param>
    private void DrawRidgeOrnament(Vector2 at, int turn)
    {
        var paint = part.GetPaint("crest", "gold");
        (float X, float Y)[] horn = [(-5, 1), (4, 1), (7, -4), (7.5f, -10), (5, -16), (10, -12.5f), (13, -7), (11, 0), (6, 5), (-4, 5)];
        pen.AddArea(paint.Line.Hex, [.. horn.Select(p => at + new Vector2(p.X * turn * 1.12f, p.Y * 1.1f + 0.2f))]);
        pen.AddOverlay(paint.Hex, 1, [.. horn.Select(p => at + new Vector2(p.X * turn, p.Y))]);
        pen.AddLine(paint.Light.Hex, 1.2f, 0.9f, at + new Vector2(7.8f * turn, -4), at + new Vector2(8.4f * turn, -10));
    }
}
