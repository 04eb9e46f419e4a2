/*
 * Draws the two walls that face the viewer, at the lowest x (left) and the lowest y (right), and
 * the top. Positions on the walls and the top are given as fractions and go through GetPoint, so
 * that outlines, patterns and shade follow the same taper. Draw paints in layers, each over the
 * earlier ones: plain faces, wall pattern, floor, shadows, edge highlight, fittings and finally
 * the shade of the eaves.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>Walls with a flat top: a house below its roof, a plate, a crate. With "taper", the walls lean inwards like a castle's base.</summary>
internal sealed class Box(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    /// <summary>
    /// Number of straight pieces that approximate the curved edge of a tapered wall.
    /// </summary>
    private const int CurveSteps = 6;

    /// <summary>How far each wall leans inwards at the top, in cells.</summary>
    private readonly float taper = part.Read("taper", 0f);
    /// <summary>
    /// Selects the pattern in DrawWall; a value without a case there, such as "plaster", leaves the
    /// wall plain.
    /// </summary>
    private readonly string walls = part.GetAttribute("walls") ?? "plaster";

    /// <summary>
    /// The wall material doubles as the name of the default colour. Setting "paint" changes the
    /// colour but keeps the pattern.
    /// </summary>
    public override Paint Paint { get; } = part.GetPaint("paint", part.GetAttribute("walls") ?? "plaster");

    /// <summary>
    /// The taper is lost at both ends of each side: 3 x 2 with a taper of 0.25 leaves 2.5 x 1.5.
    /// </summary>
    public override Vector2 TopSize => new(Size.X - taper * 2, Size.Y - taper * 2);

    public override void Draw(SolidSvgWriter pen)
    {
        var topPaint = Part.GetPaint("top", Paint.Light);
        pen.AddArea(pen.DefineVerticalGradient(Paint.Light.Mix(Paint, 0.4f), Paint.Mix(Paint.Shade, 0.14f)), GetWallOutline(true));
        pen.AddArea(pen.DefineVerticalGradient(Paint.Shade, Paint.Shade.Mix(Paint.Shade.Shade, 0.5f)), GetWallOutline(false));
        // The order is near, right, far, left. The highlight below relies on it when it runs from
        // 3 over 0 to 1, along the two near edges.
        var topCorners = new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) }.Select(c => GetPoint(c.Item1, c.Item2, 1)).ToArray();
        pen.AddArea(topPaint.Hex, topCorners);
        foreach (var isLeft in new[] { true, false })
            DrawWall(pen, isLeft);
        if (Part.GetAttribute("floor") is { } floor and not "none")
            DrawFloor(pen, floor, topPaint);
        if (SolidsOnTop.Count > 0)
        {
            // The clip path cuts off shadows at the edge of the top. The opacity belongs to the
            // group while the shadows inside are opaque, so overlapping shadows don't get darker
            // where they meet.
            pen.AddSvg($"<g clip-path=\"url(#{pen.DefineClipPath([.. topCorners.Select(FieldProjection.Project)])})\" opacity=\".25\">");
            foreach (var solid in SolidsOnTop)
                pen.AddOverlay(Paint.ShadowColor, 1, Shadow.Create(solid));
            pen.AddSvg("</g>");
        }
        pen.AddLine(Paint.Light.Light.Hex, 1.1f, 0.85f, [topCorners[3], topCorners[0], topCorners[1]]);
        foreach (var fitting in Fittings)
            Fitting.Draw(pen, fitting, WallPlane.Create(fitting.GetAttribute("side") ?? WallPlane.Left, Min, Max));
        // Comes last so that the shade also darkens the fittings under the eaves.
        if (EavesShadeHeight > 0)
            DrawEavesShade(pen);
    }

    /// <summary>Returns a point on a wall: across from -1 (left) to 1 (right), up from 0 to 1.</summary>
    private Vector3 GetWallPoint(bool isLeft, float across, float up) => isLeft ? GetPoint(-1, -across, up) : GetPoint(across, -1, up);

    /// <summary>Returns a point of the box: x and y from -1 to 1, up from 0 to 1. With a taper, the walls become steeper towards the top.</summary>
    private Vector3 GetPoint(float x, float y, float up)
    {
        // The inset grows from 0 at the bottom to the full taper at the top, quickly at first:
        // halfway up it is already about 73% of the taper.
        var inset = taper * (1 - MathF.Pow(1 - up, 1.9f));
        return BaseCenter + new Vector3(x * (Size.X / 2 - inset), y * (Size.Y / 2 - inset), Size.Z * up);
    }

    /// <summary>
    /// Goes up the right edge and down the left one; closing the polygon adds the bottom. A
    /// straight wall needs 4 points, a tapered one 14.
    /// </summary>
    private IEnumerable<Vector3> GetWallOutline(bool isLeft)
    {
        var steps = taper > 0 ? CurveSteps : 1;
        for (var i = 0; i <= steps; i++)
            yield return GetWallPoint(isLeft, 1, (float)i / steps);
        for (var i = steps; i >= 0; i--)
            yield return GetWallPoint(isLeft, -1, (float)i / steps);
    }

    /// <summary>
    /// Adds the lines of the material, then the timber frame over them if the part has one. The
    /// right wall uses the shade tone throughout, matching its darker face.
    /// </summary>
    private void DrawWall(SolidSvgWriter pen, bool isLeft)
    {
        var width = isLeft ? Size.Y : Size.X;
        var paint = isLeft ? Paint : Paint.Shade;
        var line = paint.Line.Hex;
        switch (walls)
        {
            case "stone" or "brick":
                DrawBlocks(pen, isLeft, width, paint, walls == "stone" ? new Vector2(0.62f, 0.3f) : new Vector2(0.36f, 0.17f));
                break;
            case "timber" or "boards" or "cloth":
                // The distance along the wall is converted to the range -1 to 1. Stopping 0.1
                // before the end avoids a sliver at the corner.
                for (var at = 0.3f; at < width - 0.1f; at += 0.3f)
                    pen.AddLine(line, 0.9f, 0.5f, [GetWallPoint(isLeft, at / width * 2 - 1, 0.02f), GetWallPoint(isLeft, at / width * 2 - 1, 0.98f)]);
                break;
            case "logs":
                for (var at = 0.22f; at < Size.Z - 0.05f; at += 0.22f)
                    pen.AddLine(line, 1.1f, 0.7f, [GetWallPoint(isLeft, -1, at / Size.Z), GetWallPoint(isLeft, 1, at / Size.Z)]);
                break;
        }
        if (Part.HasAttribute("frame"))
            DrawTimberFrame(pen, isLeft, width, isLeft ? Part.GetPaint("frame", "timber") : Part.GetPaint("frame", "timber").Shade);
    }

    /// <summary>Draws only some of the blocks, because all of them would make the wall look restless.</summary>
    private void DrawBlocks(SolidSvgWriter pen, bool isLeft, float width, Paint paint, Vector2 block)
    {
        // Rounding to whole rows and columns stretches the blocks to fill the wall: stone on a
        // wall 1 high gives 3 rows of 0.33 instead of 0.3.
        var rows = Math.Max(1, (int)MathF.Round(Size.Z / block.Y));
        var columns = Math.Max(1, (int)MathF.Round(width / block.X));
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                // Odd rows are shifted by half a block, and the clamp cuts their last block at the
                // corner. With 4 columns, the last one in row 1 runs from 0.75 to 1.
                var (left, right) = (GetColumnPosition(column + row % 2 * 0.5f), GetColumnPosition(column + row % 2 * 0.5f + 1));
                var (bottom, top) = ((float)row / rows, (row + 1f) / rows);
                // A fixed pattern instead of random numbers, so the same box gets the same blocks
                // each time. In row 0 of the left wall, columns 0, 3 and 5 of the first seven are
                // drawn; the right wall is offset by 2 to look different.
                if ((column * 5 + row * 3 + (isLeft ? 0 : 2)) % 7 is not (0 or 1 or 4))
                    continue;
                pen.AddOverlay(paint.Light.Hex, 0.22f, [GetWallPoint(isLeft, left, bottom), GetWallPoint(isLeft, right, bottom), GetWallPoint(isLeft, right, top), GetWallPoint(isLeft, left, top)]);
                pen.AddLine(paint.Line.Hex, 0.9f, 0.4f, [GetWallPoint(isLeft, left, top), GetWallPoint(isLeft, left, bottom), GetWallPoint(isLeft, right, bottom)]);
            }
        }

        float GetColumnPosition(float column) => Math.Clamp(column / columns * 2 - 1, -1, 1);
    }

    private void DrawTimberFrame(SolidSvgWriter pen, bool isLeft, float width, Paint timber)
    {
        // A wall 3 wide with the default bay gets 2 bays and therefore 3 posts.
        var bayCount = Math.Max(1, (int)MathF.Round(width / Part.Read("bay", 1.3f)));
        for (var i = 0; i <= bayCount; i++)
        {
            // The factor moves the outer posts 0.04 cells in from the corners, whatever the width,
            // so that their thick lines don't straddle the edge.
            var at = (i * 2f / bayCount - 1) * (1 - 0.08f / width);
            pen.AddLine(timber.Hex, 3.4f, 1, [GetWallPoint(isLeft, at, 0.03f), GetWallPoint(isLeft, at, 0.97f)]);
        }
        foreach (var up in new[] { 0.04f, 0.94f })
            pen.AddLine(timber.Hex, 3f, 1, [GetWallPoint(isLeft, -1, up), GetWallPoint(isLeft, 1, up)]);
    }

    private void DrawFloor(SolidSvgWriter pen, string floor, Paint topPaint)
    {
        if (floor == "water")
        {
            // Short waves, about one per cell, at positions that look random.
            for (var i = 0; i < Size.X * Size.Y; i++)
            {
                // The fractional parts of the multiples scatter the waves between -0.9 and 0.9,
                // clear of the edge, and repeat exactly on each run. Wave 1 lies at about (0.46,
                // 0.13).
                var (x, y) = (i * 0.755f % 1 * 1.8f - 0.9f, i * 0.57f % 1 * 1.8f - 0.9f);
                pen.AddLine(topPaint.Light.Hex, 1.4f, 0.7f, FieldProjection.Project(GetPoint(x, y, 1)), FieldProjection.Project(GetPoint(x, y, 1)) + new Vector2(7 + i % 3 * 4, 0));
            }
            return;
        }
        // Lines along x are drawn for any floor but water; slabs also get lines along y, which
        // makes a grid.
        var step = floor == "boards" ? 0.35f : 0.8f;
        for (var at = step; at < Size.Y - 0.1f; at += step)
            pen.AddLine(topPaint.Line.Hex, 0.9f, 0.28f, [GetPoint(-1, at / Size.Y * 2 - 1, 1), GetPoint(1, at / Size.Y * 2 - 1, 1)]);
        for (var at = step; at < Size.X - 0.1f && floor == "slabs"; at += step)
            pen.AddLine(topPaint.Line.Hex, 0.9f, 0.28f, [GetPoint(at / Size.X * 2 - 1, -1, 1), GetPoint(at / Size.X * 2 - 1, 1, 1)]);
    }

    private void DrawEavesShade(SolidSvgWriter pen)
    {
        // The shade covers at most 80% of the wall. A shade 0.5 high on a wall 2 high ends at 0.75
        // of the height.
        var lowerEdge = 1 - Math.Min(0.8f, EavesShadeHeight / Size.Z);
        foreach (var isLeft in new[] { true, false })
            pen.AddOverlay(Paint.UnderEavesColor, 0.3f, [GetWallPoint(isLeft, -1, 1), GetWallPoint(isLeft, 1, 1), GetWallPoint(isLeft, 1, lowerEdge), GetWallPoint(isLeft, -1, lowerEdge)]);
    }
}
