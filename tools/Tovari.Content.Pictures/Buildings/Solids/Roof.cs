using System.Numerics;

namespace Tovari.Content;

/// <summary>A curved roof of tiles, thatch or cloth. By default it fits the top of the solid below.</summary>
internal sealed class Roof(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    private const int CurveSteps = RoofShape.CurveSteps;

    private readonly RoofShape shape = new(part, baseCenter, size);
    private readonly bool isThatch = part.GetAttribute("tiles") == "thatch";

    public override Paint Paint { get; } = part.GetPaint("paint", "teal");

    public override Vector2 TopSize => shape.SwapAxesIfRidgeAlongY(shape.HalfRidge * 2);

    public override float EavesWidth => shape.EavesWidth;

    public override IEnumerable<Vector3> ShadowCorners => new[] { -1, 1 }.SelectMany(along => new[] { -1, 1 }.SelectMany(across => new[]
    {
        shape.GetPoint(along * shape.HalfRim.X, across * shape.HalfRim.Y, 0), shape.GetPoint(along * shape.HalfRidge.X, across * shape.HalfRidge.Y, Size.Z),
    }));

    /// <summary>The colour of the slope on the far side of the ridge. That slope is visible where the roof isn't steep.</summary>
    private Paint FarSlopePaint => Part.IsWinter ? RoofSnow.LitPaint : shape.IsRidgeAlongX ? Paint.Light.Mix(Paint, 0.2f) : Paint;

    public override void Draw(SolidSvgWriter pen)
    {
        var trim = new RoofTrim(pen, Part, shape, Paint, isThatch);
        DrawFarSlopes(pen, trim);
        if (shape.GableShare < 1)
            DrawNearSlope(pen, trim, true);
        if (shape.GableShare > 0)
            DrawGable(pen);
        DrawNearSlope(pen, trim, false);
        if (shape.HalfRidge.Y > 0)
            pen.AddArea(Part.GetPaint("floor", Paint.Shade).Hex, new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) }.Select(c => shape.GetPoint(c.Item1 * shape.HalfRidge.X, c.Item2 * shape.HalfRidge.Y, Size.Z)));
        trim.DrawRidges(Size.Z);
    }

    /// <summary>Draws the slopes on the far side, which are visible where the roof isn't steep.</summary>
    private void DrawFarSlopes(SolidSvgWriter pen, RoofTrim trim)
    {
        if (shape.GableShare < 1)
        {
            var end = shape.IsRidgeAlongX ? Paint : Paint.Light.Mix(Paint, 0.2f);
            pen.AddArea(end.Hex, shape.GetSlopeOutline(1, true));
            DrawSurfacePattern(pen, end, true, 1);
            DrawSnow(pen, true, 1, true);
        }
        pen.AddArea(FarSlopePaint.Hex, shape.GetSlopeOutline(1, false));
        DrawSurfacePattern(pen, FarSlopePaint, false, 1);
        DrawSnow(pen, false, 1, true);
        if (!isThatch && shape.GableShare < 1)
            trim.DrawHip(1, 1);
    }

    private void DrawNearSlope(SolidSvgWriter pen, RoofTrim trim, bool isAtRidgeEnd)
    {
        // Of the two near slopes, the one that faces the lower left is lit.
        var isLit = isAtRidgeEnd == shape.IsRidgeAlongX;
        trim.DrawEaves(isAtRidgeEnd, isLit);
        pen.AddArea(isLit
            ? pen.DefineVerticalGradient(Paint.Light.Mix(Paint, 0.35f), Paint)
            : pen.DefineVerticalGradient(Paint.Mix(Paint.Shade, 0.6f), Paint.Shade.Mix(Paint.Shade.Shade, 0.2f)), shape.GetSlopeOutline(-1, isAtRidgeEnd));
        var tone = isLit ? Paint : Paint.Shade;
        DrawSurfacePattern(pen, tone, isAtRidgeEnd, -1);
        pen.AddLine(tone.Light.Hex, 1.1f, 0.55f, shape.GetEavesLine(isAtRidgeEnd, 0.03f));
        DrawSnow(pen, isAtRidgeEnd, -1, isLit);
    }

    /// <param name="side">-1 for the near slope, 1 for the far one.</param>
    private void DrawSnow(SolidSvgWriter pen, bool isAtRidgeEnd, float side, bool isLit)
    {
        if (!Part.IsWinter)
            return;
        var from = isAtRidgeEnd ? shape.GableShare : 0;
        RoofSnow.Draw(pen, isLit, (isAtRidgeEnd ? shape.HalfRim.Y : shape.HalfRim.X) * 2, (across, down) => FieldProjection.Project(shape.GetSlopePoint(side, across, from + (1 - from) * down, isAtRidgeEnd)));
    }

    /// <summary>Draws stripes, tiles or thatch on a slope.</summary>
    /// <param name="side">-1 for the near slope, 1 for the far one.</param>
    private void DrawSurfacePattern(SolidSvgWriter pen, Paint tone, bool isAtRidgeEnd, float side)
    {
        if (Part.HasAttribute("stripe"))
        {
            var second = Part.GetPaint("stripe", "paper");
            DrawStripes(pen, tone == Paint.Shade ? second.Shade : second, isAtRidgeEnd, side);
            return;
        }
        var half = isAtRidgeEnd ? shape.HalfRim.Y : shape.HalfRim.X;
        var count = Math.Max(2, (int)MathF.Round(half * 2 / Part.Read("tile", isThatch ? 0.22f : 0.34f)));
        var left = isAtRidgeEnd == shape.IsRidgeAlongX ? Vector3.UnitY : -Vector3.UnitX;
        for (var i = 1; i < count; i++)
        {
            var line = shape.GetTileLine(side, (i * 2f / count - 1) * half, isAtRidgeEnd).ToList();
            if (isThatch)
            {
                pen.AddLine(tone.Line.Hex, 1.1f, 0.3f, line.Skip(i * 5 % 4).Take(6));
                continue;
            }
            pen.AddLine(tone.Line.Hex, 1.1f, 0.5f, line);
            pen.AddLine(tone.Light.Hex, 0.9f, 0.28f, line.Select(p => p + left * 0.07f));
            // Some tiles are lighter than others.
            if (i * 7 % 5 < 2 && line.Count > 5)
                pen.AddLine(tone.Light.Hex, 8, 0.13f, line.Skip(i * 3 % 4 + 1).Take(3).Select(p => p + left * 0.17f));
        }
    }

    /// <summary>Draws the stripes of a cloth roof, in its second colour.</summary>
    private void DrawStripes(SolidSvgWriter pen, Paint second, bool isAtRidgeEnd, float side)
    {
        var count = Math.Max(1, (int)MathF.Round((isAtRidgeEnd ? shape.HalfRim.Y : shape.HalfRim.X) / 0.75f)) * 2 + 1;
        for (var i = 1; i < count; i += 2)
        {
            var (from, to) = (i * 2f / count - 1, (i + 1) * 2f / count - 1);
            pen.AddOverlay(second.Hex, 1, Enumerable.Range(0, CurveSteps + 1).Select(step => shape.GetSlopePoint(side, from, (float)step / CurveSteps, isAtRidgeEnd))
                .Concat(Enumerable.Range(0, CurveSteps + 1).Select(step => shape.GetSlopePoint(side, to, 1 - (float)step / CurveSteps, isAtRidgeEnd))));
        }
    }

    /// <summary>Draws the wall below the near end of the ridge, and the edge of the roof in front of it.</summary>
    private void DrawGable(SolidSvgWriter pen)
    {
        // A whole gable reaches down to the eaves, a smaller one to the slope below it.
        // The inset is the distance of the wall from the end of the ridge.
        var isWhole = shape.GableShare >= 1;
        var (inset, halfWidth, bottom) = isWhole ? (shape.EavesWidth, shape.HalfRim.Y - shape.EavesWidth, 0) : (0.12f, shape.GetHalfSize(shape.GableShare).Y, shape.GetHeight(shape.GableShare));
        var (wall, boards) = (Part.GetPaint("walls", "plaster"), Part.GetPaint("boards", "timber"));
        if (!shape.IsRidgeAlongX)
            (wall, boards) = (wall.Shade, boards.Shade);
        var steps = Enumerable.Range(-CurveSteps, CurveSteps * 2 + 1).Select(static i => (float)i / CurveSteps).ToArray();
        var top = steps.Select(across => GetWallPoint(across, shape.GetHeight((Math.Abs(across * halfWidth) - shape.HalfRidge.Y) / (shape.HalfRim.Y - shape.HalfRidge.Y)))).ToArray();
        if (!isWhole)
            pen.AddArea(Paint.Hex, [shape.GetPoint(-shape.HalfRidge.X, -halfWidth, bottom), shape.GetPoint(-shape.HalfRidge.X, halfWidth, bottom), GetWallPoint(1, bottom), GetWallPoint(-1, bottom)]);
        pen.AddArea(wall.Hex, [GetWallPoint(-1, bottom), .. top, GetWallPoint(1, bottom)]);
        pen.AddOverlay(Paint.UnderEavesColor, 0.36f, top.Concat(top.Select(p => p with { Z = Math.Max(BaseCenter.Z + bottom, p.Z - 0.34f) }).Reverse()));
        if (isWhole)
            pen.AddLine(boards.Hex, 3, 1, [GetWallPoint(0, bottom), GetWallPoint(0, Size.Z - 0.3f)]);

        DrawOverhang(pen, inset, boards.Shade);
        var gableEdge = steps.Select(across => shape.GetSlopePoint(MathF.Sign(across), -1, Math.Abs(across) * shape.GableShare, false)).ToArray();
        pen.AddArea(boards.Hex, gableEdge.Concat(gableEdge.Zip(steps, (p, across) => p - new Vector3(0, 0, isWhole ? 0.2f : 0.16f * (1 - Math.Abs(across)))).Reverse()));
        pen.AddLine(boards.Light.Hex, 1.1f, 0.8f, gableEdge);

        Vector3 GetWallPoint(float across, float up) => shape.GetPoint(inset - shape.HalfRidge.X, across * halfWidth, up);
    }

    /// <summary>Draws the far half of the roof where it projects beyond the gable. Steep parts show their underside.</summary>
    private void DrawOverhang(SolidSvgWriter pen, float depth, Paint under)
    {
        for (var i = 0; i < CurveSteps; i++)
        {
            var (upper, lower) = (shape.GableShare * i / CurveSteps, shape.GableShare * (i + 1) / CurveSteps);
            var isFlat = shape.GetHeight(upper) - shape.GetHeight(lower) < FieldProjection.MaxVisibleSlope * (shape.GetHalfSize(lower).Y - shape.GetHalfSize(upper).Y);
            pen.AddOverlay((isFlat ? FarSlopePaint : under).Hex, 1, [At(upper, 0), At(lower, 0), At(lower, depth), At(upper, depth)]);
        }

        Vector3 At(float down, float inwards) => shape.GetSlopePoint(1, inwards / shape.HalfRidge.X - 1, down, false);
    }
}
