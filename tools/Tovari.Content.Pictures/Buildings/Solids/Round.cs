/*
 * Draws solids with a circular cross-section, which differ mainly in the profile that GetRadius
 * returns for a height from 0 to 1. GetPoint turns an angle and such a height into a screen
 * position, and nearly all surface details are built on it, so a change to the profile moves them
 * too. Draw paints from back to front: the body, its pattern, snow, the top, then bands, blocks,
 * grains, fittings and the shade of the eaves. Angles from 0 to π cover the visible front, from
 * right to left.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>A round solid: a tower, barrel, dome, ball, curved cone or heap.</summary>
internal sealed class Round : Solid
{
    private const int CurveSteps = 9;
    private const int RimPointCount = 36;

    private readonly float lowerRadius;
    private readonly float upperRadius;

    public Round(BuildingPart part, Vector3 baseCenter, Vector3 size) : base(part, baseCenter, size)
    {
        lowerRadius = size.X / 2;
        // Pointed and domed shapes close at the top by default; others keep the radius of the
        // base. Draw adds a top surface only if this is above 0.
        upperRadius = part.Read("upper", part.Name is "Cone" or "Dome" or "Ball" or "Heap" ? 0 : lowerRadius);
        Paint = part.GetPaint("paint", part.GetAttribute("walls") ?? "plaster");
    }

    public override Paint Paint { get; }

    public override Vector2 TopSize => new(upperRadius * 2);

    public override float EavesWidth => Part.Name == "Cone" ? Part.Read("eaves", 0.2f) : 0;

    /// <summary>
    /// The base of a ball has radius 0 and that of a cone includes the eaves, hence the maximum.
    /// The upper ring is measured at 0.9, because many shapes shrink to a point at 1.
    /// </summary>
    public override IEnumerable<Vector3> ShadowCorners => GetCircle(Math.Max(lowerRadius, GetRadius(0)), 0).Concat(GetCircle(GetRadius(0.9f), Size.Z));

    public override void Draw(SolidSvgWriter pen)
    {
        var middle = FieldProjection.Project(BaseCenter);
        // The profile is sampled because the widest ring can be at the base, in the middle or at
        // the top.
        var widest = Enumerable.Range(0, CurveSteps + 1).Max(i => GetRadius((float)i / CurveSteps)) * FieldProjection.CellCircleSemiAxes.X;
        var fill = pen.DefineRoundGradient(Paint, middle.X - widest, middle.X + widest);
        // This strip below the eaves gives the cone a visible thickness. It comes first, so the
        // surface covers its upper part.
        if (Part.Name == "Cone")
            pen.AddArea(Paint.Line.Mix(Paint, 0.3f).Hex, GetBandOutline(0, 0, -0.11f));
        for (var i = 0; i < CurveSteps; i++)
            pen.AddArea(fill, GetBandOutline((float)i / CurveSteps, (i + 1f) / CurveSteps, 0));
        if (Part.HasAttribute("stripe"))
            DrawStripes(pen, Part.GetPaint("stripe", "paper"));
        // Without the attribute, only cones have tiles; "none" removes them there too.
        if (Part.GetAttribute("tiles") is { } tiles ? tiles != "none" : Part.Name == "Cone")
            DrawTiles(pen);
        // Maps the slope to the front half: -1 across becomes π (left), 1 becomes 0 (right), and
        // down runs from the tip. Three radii approximate the half circumference, π * radius.
        if (Part.IsWinter && upperRadius == 0 && Part.Name is "Cone" or "Dome")
            RoofSnow.Draw(pen, true, lowerRadius * 3, (across, down) => GetPoint(MathF.PI * (0.5f - across / 2), 1 - down));
        if (upperRadius > 0)
            DrawTop(pen);
        var bands = Part.Read("bands", 0);
        // Each band is in the middle of an equal share of the height: three bands are at 1/6, 1/2
        // and 5/6.
        for (var i = 0; i < bands; i++)
            pen.AddLine(Part.GetPaint("band", "iron").Hex, 2.6f, 1, GetFrontArc((i + 0.5f) / bands));
        if (Part.GetAttribute("walls") == "stone")
            DrawBlocks(pen);
        if (Part.Name == "Heap")
            DrawGrains(pen);
        // Fittings are placed on a flat plane between Min and Max, not on the curved surface.
        foreach (var fitting in Fittings)
            Fitting.Draw(pen, fitting, WallPlane.Create(fitting.GetAttribute("side") ?? WallPlane.Front, Min, Max));
        // The shade reaches down from the top by at most 80% of the height. With a height of 2 and
        // a shade of 0.5, it ends at 0.75.
        if (EavesShadeHeight > 0)
            pen.AddOverlay(Paint.UnderEavesColor, 0.34f, GetFrontArc(1).Concat(GetFrontArc(1 - Math.Min(0.8f, EavesShadeHeight / Size.Z)).Reverse()).ToArray());
    }

    private float GetRadius(float up)
    {
        // The bulge is added in full at half the height and fades to 0 at both ends. In the cases
        // below, Math.Max keeps rounding errors from giving a root or power of a negative number,
        // which would be NaN.
        var straight = lowerRadius + (upperRadius - lowerRadius) * up;
        return Part.Name switch
        {
            "Ball" => lowerRadius * MathF.Sqrt(Math.Max(0, 1 - (up * 2 - 1) * (up * 2 - 1))),
            "Dome" => upperRadius + (lowerRadius - upperRadius) * MathF.Sqrt(Math.Max(0, 1 - up * up)),
            "Heap" => lowerRadius * MathF.Pow(Math.Max(0, 1 - up), 0.62f),
            "Cone" => (lowerRadius + EavesWidth) * (1 - up) * (1 - Part.Read("curve", 0.5f) * up),
            _ => straight + Part.Read("bulge", 0f) * (1 - (up * 2 - 1) * (up * 2 - 1)),
        };
    }

    /// <summary>Returns the screen position of a point on the surface.</summary>
    /// <param name="angle">In radians: 0 is on the right, π/2 in front.</param>
    /// <param name="up">From 0 (the base) to 1 (the top).</param>
    /// <param name="lift">Additional height, in cells.</param>
    private Vector2 GetPoint(float angle, float up, float lift = 0)
        => FieldProjection.Project(BaseCenter + new Vector3(0, 0, Size.Z * up + lift)) + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * FieldProjection.CellCircleSemiAxes * GetRadius(up);

    /// <summary>Returns the near half of a horizontal ring around the solid.</summary>
    private Vector2[] GetFrontArc(float up, float lift = 0) => [.. Enumerable.Range(0, 13).Select(i => GetPoint(MathF.PI * (1 - i / 12f), up, lift))];

    /// <summary>Returns the outline of two horizontal rings and the area between them.</summary>
    /// <param name="lift">Additional height of the first ring, in cells.</param>
    private Vector2[] GetBandOutline(float from, float to, float lift)
    {
        var points = new List<Vector2>();
        for (var i = 0; i < RimPointCount; i++)
        {
            points.Add(GetPoint(MathF.Tau * i / RimPointCount, from, lift));
            points.Add(GetPoint(MathF.Tau * i / RimPointCount, to));
        }
        // The hull joins both rings into one outline, so the order of the points doesn't matter.
        return Shadow.GetConvexHull([.. points]);
    }

    private void DrawTop(SolidSvgWriter pen)
    {
        var rim = Enumerable.Range(0, RimPointCount).Select(i => GetPoint(MathF.Tau * i / RimPointCount, 1)).ToArray();
        pen.AddOverlay(Part.GetPaint("top", Paint.Light).Hex, 1, rim);
        if (Part.HasAttribute("filled"))
            DrawLiquid(pen, Part.GetPaint("filled", "water"));
        if (SolidsOnTop.Count > 0)
        {
            // The clip keeps shadows from spilling over the rim. The opacity applies to the group
            // as a whole, so overlapping shadows don't add up. The closing tag below must follow
            // in every case.
            pen.AddSvg($"<g clip-path=\"url(#{pen.DefineClipPath(rim)})\" opacity=\".25\">");
            foreach (var solid in SolidsOnTop)
                pen.AddOverlay(Paint.ShadowColor, 1, Shadow.Create(solid));
            pen.AddSvg("</g>");
        }
        pen.AddLine(Paint.Light.Light.Hex, 1.1f, 0.8f, GetFrontArc(1));
    }

    /// <summary>Draws a liquid below the rim, with the shade of the rim on it.</summary>
    private void DrawLiquid(SolidSvgWriter pen, Paint liquid)
    {
        // Angle 0 is the right end of the rim, so one radius to the left is its centre.
        var middle = GetPoint(0, 1) - new Vector2(upperRadius * FieldProjection.CellCircleSemiAxes.X, 0);
        pen.AddOverlay(liquid.Line.Hex, 1, GetEllipse(0.86f, 0));
        // Smaller and lower than the dark ellipse, so a wider strip of that one remains at the
        // back as shade.
        pen.AddOverlay(liquid.Hex, 1, GetEllipse(0.78f, upperRadius * 2.6f));
        // Points 13 to 17 of 24 are an arc at the back left.
        pen.AddLine(liquid.Light.Light.Hex, 2, 0.9f, [.. GetEllipse(0.6f, upperRadius * 2.6f).Skip(13).Take(5)]);

        Vector2[] GetEllipse(float scale, float down) => [.. Enumerable.Range(0, 24).Select(i
            => middle + new Vector2(MathF.Cos(MathF.Tau * i / 24), MathF.Sin(MathF.Tau * i / 24)) * FieldProjection.CellCircleSemiAxes * upperRadius * scale + new Vector2(0, down))];
    }

    /// <summary>Draws stripes of a second colour, as on tents.</summary>
    private void DrawStripes(SolidSvgWriter pen, Paint second)
    {
        // An odd count makes the pattern symmetrical, with half a gap at each side. A radius of 1
        // gives 6 | 1 = 7, so four stripes.
        var count = Math.Max(4, (int)(lowerRadius * 6)) | 1;
        for (var i = 0; i < count; i += 2)
        {
            var (from, to) = (MathF.PI * (i + 0.5f) / (count + 1), MathF.PI * (i + 1.5f) / (count + 1));
            var paint = from > MathF.PI * 0.45f ? second : second.Shade;
            pen.AddOverlay(paint.Hex, 1, [.. Enumerable.Range(0, CurveSteps + 1).Select(step => GetPoint(from, (float)step / CurveSteps)),
                .. Enumerable.Range(0, CurveSteps + 1).Select(step => GetPoint(to, 1 - (float)step / CurveSteps))]);
        }
    }

    private void DrawTiles(SolidSvgWriter pen)
    {
        var count = Math.Max(5, (int)(lowerRadius * 9));
        for (var i = 1; i < count; i++)
        {
            var angle = MathF.PI * i / count;
            var paint = angle > MathF.PI * 0.45f ? Paint : Paint.Shade;
            // The lines end at 7/8 of the height, before they would meet at the tip.
            pen.AddLine(paint.Line.Hex, 1.1f, 0.5f, [.. Enumerable.Range(0, 8).Select(step => GetPoint(angle, step / 8f))]);
        }
        pen.AddLine(Paint.Light.Hex, 1.1f, 0.6f, GetFrontArc(0, 0.03f));
    }

    private void DrawBlocks(SolidSvgWriter pen)
    {
        var rows = Math.Max(2, (int)MathF.Round(Size.Z / 0.3f));
        for (var row = 0; row < rows; row++)
        {
            for (var i = 1; i < 6; i++)
            {
                // Keeps only scattered joints, in a fixed pattern: row 0 has just i = 3, row 1 has
                // 1, 4 and 5.
                if ((i * 5 + row * 3) % 7 > 2)
                    continue;
                // Odd rows are shifted by half a block, as in masonry.
                var (angle, next) = (MathF.PI * (i + row % 2 * 0.5f) / 7, MathF.PI * (i + 1 + row % 2 * 0.5f) / 7);
                pen.AddLine(Paint.Line.Hex, 0.9f, 0.45f, GetPoint(next, (row + 1f) / rows), GetPoint(next, (float)row / rows), GetPoint(angle, (float)row / rows));
            }
        }
    }

    private void DrawGrains(SolidSvgWriter pen)
    {
        for (var i = 0; i < 26; i++)
        {
            // The remainders scatter the grains, yet each drawing is the same. For i = 2, the
            // angle is (0.51 * 0.9 + 0.05) * π, near the middle, and the height 0.14 * 0.85, about
            // 0.12.
            var (angle, up) = (MathF.PI * (i * 0.755f % 1 * 0.9f + 0.05f), i * 0.57f % 1 * 0.85f);
            var at = GetPoint(angle, up);
            pen.AddDot((angle > 1.4f ? Paint : Paint.Shade).Line.Hex, at + new Vector2(0.5f, 0.8f), 2, 0.6f);
            pen.AddDot((angle > 1.4f ? Paint.Light : Paint).Hex, at, 1.8f);
        }
    }
}
