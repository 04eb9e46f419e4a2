using System.Numerics;

namespace Tovari.Content;

/// <summary>
/// Draws the parts that are fixed to a wall: doors, windows, signs, hangings and free drawings. Their attribute "at" is relative to the middle of the
/// wall's lower edge.
/// </summary>
internal static class Fitting
{
    public static readonly string[] Names = ["Door", "Window", "Sign", "Hanging", "Drawing"];

    public static void Draw(SolidSvgWriter pen, BuildingPart part, WallPlane wall)
    {
        var at = part.Read("at", part.Name == "Window" ? new Vector2(0, 0.45f) : Vector2.Zero);
        var (count, gap) = (part.Read("count", 1), part.Read("gap", 0.8f));
        for (var i = 0; i < count; i++)
        {
            var plane = wall.MoveTo(at + new Vector2((i - (count - 1) / 2f) * gap, 0));
            switch (part.Name)
            {
                case "Door":
                    DrawDoor(pen, part, plane, part.Read("size", new Vector2(0.6f, 0.8f)));
                    break;
                case "Window":
                    DrawWindow(pen, part, plane, part.Read("size", new Vector2(0.42f, 0.42f)));
                    break;
                case "Hanging":
                    DrawHanging(pen, part, plane, part.Read("size", new Vector2(0.34f, 0.8f)));
                    break;
                case "Sign":
                    DrawSign(pen, part, plane, part.Read("size", new Vector2(0.6f, 0.6f)));
                    break;
                default:
                    DrawFreely(pen, part, plane);
                    break;
            }
        }
    }

    private static void DrawDoor(SolidSvgWriter pen, BuildingPart part, WallPlane plane, Vector2 size)
    {
        var (frame, leaf) = (plane.Tone(part.Paint("frame", "darktimber")), plane.Tone(part.Paint("paint", "timber")));
        var inner = size - new Vector2(0.14f, 0.08f);
        pen.Mark(frame.Line.Hex, 1, plane.Rectangle(-size.X / 2 - 0.03f, 0, size.X + 0.06f, size.Y + 0.03f));
        pen.Mark(frame.Hex, 1, plane.Rectangle(-size.X / 2, 0, size.X, size.Y));
        if (part.Text("style") == "open")
        {
            pen.Mark("#4a2f4e", 1, plane.Rectangle(-inner.X / 2, 0, inner.X, inner.Y));
            pen.Mark("#ffcf7a", 0.55f, plane.Rectangle(-inner.X / 2, 0, inner.X, inner.Y * 0.45f));
            return;
        }
        pen.Mark(pen.Fade(leaf.Shade, leaf), 1, plane.Rectangle(-inner.X / 2, 0, inner.X, inner.Y));
        if (part.Text("style") == "curtain")
        {
            pen.Mark(leaf.Shade.Shade.Hex, 1, plane.Rectangle(-inner.X / 2, 0, inner.X, inner.Y * 0.45f));
            return;
        }
        pen.Line(leaf.Line.Hex, 1.1f, 1, plane.At(0, 0), plane.At(0, inner.Y));
        foreach (var side in new[] { -0.06f, 0.06f })
            pen.Dot(part.Paint("knob", "gold").Hex, plane.At(side, inner.Y * 0.45f), 1.3f);
    }

    private static void DrawWindow(SolidSvgWriter pen, BuildingPart part, WallPlane plane, Vector2 size)
    {
        var frame = plane.Tone(part.Paint("frame", "darktimber"));
        var glass = part.Paint("paint", "window");
        var inner = size - new Vector2(0.1f, 0.1f);
        pen.Mark(frame.Hex, 1, plane.Rectangle(-size.X / 2, 0, size.X, size.Y));
        pen.Mark(pen.Fade(glass, glass.Light), 1, plane.Rectangle(-inner.X / 2, 0.05f, inner.X, inner.Y));
        var bars = part.Read("bars", 1);
        for (var i = 1; i <= bars; i++)
        {
            var at = inner.X * (i / (bars + 1f) - 0.5f);
            pen.Line(frame.Hex, 1.2f, 1, plane.At(at, 0.05f), plane.At(at, inner.Y + 0.05f));
        }
        pen.Line(frame.Light.Hex, 1.4f, 0.9f, plane.At(-size.X / 2 - 0.03f, -0.02f), plane.At(size.X / 2 + 0.03f, -0.02f));
    }

    private static void DrawHanging(SolidSvgWriter pen, BuildingPart part, WallPlane plane, Vector2 size)
    {
        var (paint, half) = (plane.Tone(part.Paint("paint", "vermilion")), size.X / 2);
        Vector2[] cloth = [plane.At(-half, size.Y), plane.At(half, size.Y), plane.At(half, 0), plane.At(0, size.Y * 0.12f), plane.At(-half, 0)];
        pen.Line(paint.Line.Hex, 2.2f, 1, [.. cloth, cloth[0]]);
        pen.Mark(pen.Fade(paint.Light, paint), 1, cloth);
        pen.Dot(part.Paint("emblem", "gold").Hex, plane.At(0, size.Y * 0.62f), size.X * 12);
        pen.Line(part.Paint("emblem", "gold").Hex, 1.6f, 1, plane.At(-half, size.Y), plane.At(half, size.Y));
    }

    private static void DrawSign(SolidSvgWriter pen, BuildingPart part, WallPlane plane, Vector2 size)
    {
        var (paint, frame) = (plane.Tone(part.Paint("paint", "paper")), plane.Tone(part.Paint("frame", "timber")));
        var at = plane.Rectangle(-size.X / 2, 0, size.X, size.Y);
        pen.Line(frame.Line.Hex, 4.6f, 1, [.. at, at[0]]);
        pen.Line(frame.Hex, 2.6f, 1, [.. at, at[0]]);
        pen.Mark(paint.Hex, 1, at);
        DrawFreely(pen, part, plane.MoveTo(new Vector2(0, size.Y / 2)));
    }

    private static void DrawFreely(SolidSvgWriter pen, BuildingPart part, WallPlane plane)
    {
        pen.Raw($"<g transform=\"{FreeDrawing.Transform(plane, part.Read("scale", 1f))}\">");
        pen.Raw(FreeDrawing.Copy(part));
        pen.Raw("</g>");
    }
}
