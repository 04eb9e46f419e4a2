/*
 * Draws a glowing lamp as flat shapes on the screen, where y grows downwards. Draw projects the
 * base to a single point, adds the glow first so that the body covers its middle, and then picks
 * the shape by the part's name. DrawCrystal builds upwards from the base point, DrawLantern
 * outwards from the middle.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>A paper lantern or a luminous crystal, with its glow.</summary>
internal sealed class Lamp(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    public override Paint Paint { get; } = part.GetPaint("paint", part.Name == "Crystal" ? "magic" : "lamp");

    public override void Draw(SolidSvgWriter pen)
    {
        // The size is half the width and the whole height, in units of the drawing.
        var (at, size) = (FieldProjection.Project(BaseCenter), new Vector2(Size.X * 25, Size.Z * 36.23f));
        var middle = at - new Vector2(0, size.Y / 2);
        // The attribute scales the glow, and 0 turns it off. With the default of 1, a half width
        // of 10 and a height of 30 give max(10, 15) * 2.6 = 39.
        var glow = Part.Read("glow", 1f) * MathF.Max(size.X, size.Y / 2) * 2.6f;
        if (glow > 0)
            pen.AddGlow(Paint, middle, glow);
        if (Part.Name == "Crystal")
            DrawCrystal(pen, at, size);
        else
            DrawLantern(pen, middle, size);
    }

    private void DrawLantern(SolidSvgWriter pen, Vector2 middle, Vector2 size)
    {
        pen.AddArea(Paint.Hex, [.. Enumerable.Range(0, 18).Select(i => middle + new Vector2(MathF.Cos(i * MathF.Tau / 18) * size.X, MathF.Sin(i * MathF.Tau / 18) * size.Y / 2))]);
        pen.AddDot(Paint.Light.Light.Hex, middle - size * new Vector2(0.2f, 0.1f), size.X * 0.5f, 0.9f);
        // The bars sit just inside the ends of the ellipse, which are at -0.5 and 0.5.
        foreach (var end in new[] { -0.48f, 0.48f })
            pen.AddLine(Part.GetPaint("frame", "darktimber").Hex, 2.2f, 1, middle + new Vector2(-size.X * 0.5f, size.Y * end), middle + new Vector2(size.X * 0.5f, size.Y * end));
    }

    private void DrawCrystal(SolidSvgWriter pen, Vector2 at, Vector2 size)
    {
        var (left, right, shoulder) = (new Vector2(-size.X, 0), new Vector2(size.X, 0), new Vector2(0, -size.Y * 0.68f));
        // The foot is a little below the base point, so the edge shared by both faces seems to
        // stand nearer to the viewer.
        var (foot, tip) = (at + new Vector2(-size.X * 0.1f, size.X * 0.3f), at - new Vector2(size.X * 0.15f, size.Y));
        pen.AddArea(Paint.Light.Hex, at + left * 0.8f, foot, foot + shoulder * 0.9f, tip, at + left + shoulder);
        pen.AddArea(Paint.Shade.Hex, foot, at + right * 0.8f, at + right + shoulder * 1.05f, tip, foot + shoulder * 0.9f);
        pen.AddOverlay(Paint.Hex, 0.8f, at + left * 0.8f, foot, foot + shoulder * 0.4f, at + left * 0.9f + shoulder * 0.5f);
        pen.AddLine("#ffffff", 1.3f, 0.9f, at + left * 0.72f + shoulder * 0.9f, at + left * 0.66f + shoulder * 0.45f);
    }
}
