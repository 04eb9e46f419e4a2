/*
 * Draws the pole first, then the cloth over it and finally the knob at the tip. The part's name
 * chooses between pennant and banner. The cloth is laid out directly in drawing units, where y
 * points down, so only the two ends of the pole are projected.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>A pole with cloth: a long banner that hangs down, or a pennant in the wind.</summary>
internal sealed class Flag(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    private const int CurveSteps = 8;

    public override Paint Paint { get; } = part.GetPaint("paint", "vermilion");

    public override void Draw(SolidSvgWriter pen)
    {
        var (from, to) = (FieldProjection.Project(BaseCenter), FieldProjection.Project(BaseCenter + new Vector3(0, 0, Size.Z)));
        // The size of the cloth, converted from cells to units of the drawing.
        var cloth = Part.Read("cloth", Part.Name == "Pennant" ? new Vector2(0.7f, 0.3f) : new Vector2(0.34f, 1.1f)) * new Vector2(50, 36.23f);
        pen.AddRod(Part.GetPaint("pole", "timber"), 2.2f, from, to);
        // Hangs the cloth slightly below the tip, which leaves room for the knob.
        var top = to + new Vector2(1, 3);
        if (Part.Name == "Pennant")
            DrawPennant(pen, top, cloth);
        else
            DrawBanner(pen, top, cloth);
        pen.AddDot(Paint.Line.Hex, to, 3.2f);
        pen.AddDot(Part.GetPaint("tip", "gold").Hex, to, 2.2f);
    }

    private void DrawPennant(SolidSvgWriter pen, Vector2 at, Vector2 cloth)
    {
        // The wave is multiplied by t, so the cloth is still at the pole and flutters more towards
        // its end.
        var upper = Enumerable.Range(0, CurveSteps + 1).Select(i => (float)i / CurveSteps)
            .Select(t => at + new Vector2(cloth.X * t, MathF.Sin(t * 5) * 2.6f * t + cloth.Y * t * 0.35f));
        // Runs back from the end to the pole, so that both lists together form one outline. The
        // edges meet in a point at t = 1, where both lie 0.35 of the cloth height down.
        var lower = Enumerable.Range(0, CurveSteps + 1).Select(i => 1 - (float)i / CurveSteps)
            .Select(t => at + new Vector2(cloth.X * t, MathF.Sin(t * 5) * 2.6f * t + cloth.Y * (1 - t * 0.65f)));
        pen.AddArea(Paint.Hex, [.. upper, .. lower]);
        pen.AddLine(Paint.Light.Hex, 1.1f, 0.8f, [.. upper]);
    }

    private void DrawBanner(SolidSvgWriter pen, Vector2 at, Vector2 cloth)
    {
        // The cloth drops by 0.3 units per unit of width, so it seems to recede instead of facing
        // the viewer flatly.
        var slant = cloth.X * 0.3f;
        var (right, down) = (new Vector2(cloth.X, slant), new Vector2(0, cloth.Y));
        // The middle of the lower edge is at 93% of the length, which makes a shallow notch.
        pen.AddArea(Paint.Hex, at, at + right, at + right + down, at + right / 2 + down * 0.93f, at + down);
        // Shades the right 32% as a fold; 0.96 is about where the notched edge lies at that point.
        pen.AddOverlay(Paint.Shade.Hex, 0.8f, at + right * 0.68f, at + right, at + right + down, at + right * 0.68f + down * 0.96f);
        pen.AddLine(Paint.Light.Hex, 1.1f, 0.9f, at, at + right);
        var emblem = Part.GetPaint("emblem", "paper");
        pen.AddDot(emblem.Hex, at + right * 0.46f + down * 0.3f, cloth.X * 0.27f);
        pen.AddLine(emblem.Hex, 1.8f, 1, at + right * 0.2f + down * 0.62f, at + right * 0.75f + down * 0.62f);
    }
}
