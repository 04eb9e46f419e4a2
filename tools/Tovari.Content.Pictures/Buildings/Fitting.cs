/*
 * Turns each fitting into flat shapes on the plane of a wall or top, in cells, and hands them to
 * the pen of the solid that it is fixed to. Draw works out where each repetition goes, moves the
 * plane's origin there and picks the method for the kind of part. These methods measure from that
 * origin, with x centred and y upwards, and paint from back to front, so the order of their calls
 * decides what stays visible. Signs and free drawings also copy the SVG shapes inside their
 * element.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>
/// Draws the parts that are fixed to the walls or the top of a solid: doors, windows, signs, hangings and free drawings. Their attribute "at" is
/// relative to the middle of the wall's lower edge, or to the centre of the top.
/// </summary>
internal static class Fitting
{
    /// <summary>
    /// BuildingDrawing uses these names to tell fittings from parts that become solids of their
    /// own. A name added here also needs a case in Draw, or it is drawn as free shapes.
    /// </summary>
    public static readonly string[] Names = ["Door", "Window", "Sign", "Hanging", "Drawing"];

    public static void Draw(SolidSvgWriter pen, BuildingPart part, WallPlane wall)
    {
        // Windows start 0.45 cells above the wall's lower edge by default. An explicit "at"
        // replaces both coordinates, so it must include that height.
        var at = part.Read("at", part.Name == "Window" ? new Vector2(0, 0.45f) : Vector2.Zero);
        var (count, gap) = (part.Read("count", 1), part.Read("gap", 0.8f));
        for (var i = 0; i < count; i++)
        {
            // Centres the row on "at", with the gap measured from middle to middle: a count of 3
            // with a gap of 0.8 gives offsets of -0.8, 0 and 0.8, and a count of 2 gives -0.4 and
            // 0.4. A count of 0 draws nothing.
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
                    DrawSvgShapes(pen, part, plane);
                    break;
            }
        }
    }

    private static void DrawDoor(SolidSvgWriter pen, BuildingPart part, WallPlane plane, Vector2 size)
    {
        var (frame, leaf) = (plane.GetTone(part.GetPaint("frame", "darktimber")), plane.GetTone(part.GetPaint("paint", "timber")));
        // Leaves 0.07 of the frame visible at each side and 0.08 at the top, but none at the
        // bottom, where the leaf reaches the ground. The default door of 0.6 by 0.8 gets a leaf of
        // 0.46 by 0.72.
        var inner = size - new Vector2(0.14f, 0.08f);
        // This larger rectangle lies behind the frame, so only a rim of 0.03 at the sides and the
        // top remains as its outline.
        pen.AddOverlay(frame.Line.Hex, 1, plane.GetRectangle(-size.X / 2 - 0.03f, 0, size.X + 0.06f, size.Y + 0.03f));
        pen.AddOverlay(frame.Hex, 1, plane.GetRectangle(-size.X / 2, 0, size.X, size.Y));
        if (part.GetAttribute("style") == "open")
        {
            pen.AddOverlay("#4a2f4e", 1, plane.GetRectangle(-inner.X / 2, 0, inner.X, inner.Y));
            pen.AddOverlay("#ffcf7a", 0.55f, plane.GetRectangle(-inner.X / 2, 0, inner.X, inner.Y * 0.45f));
            return;
        }
        pen.AddOverlay(pen.DefineVerticalGradient(leaf.Shade, leaf), 1, plane.GetRectangle(-inner.X / 2, 0, inner.X, inner.Y));
        if (part.GetAttribute("style") == "curtain")
        {
            pen.AddOverlay(leaf.Shade.Shade.Hex, 1, plane.GetRectangle(-inner.X / 2, 0, inner.X, inner.Y * 0.45f));
            return;
        }
        // Any style other than "open" and "curtain" ends up here, as a door with two leaves: a
        // line where they meet and a knob on either side of it.
        pen.AddLine(leaf.Line.Hex, 1.1f, 1, plane.GetPoint(0, 0), plane.GetPoint(0, inner.Y));
        foreach (var side in new[] { -0.06f, 0.06f })
            pen.AddDot(part.GetPaint("knob", "gold").Hex, plane.GetPoint(side, inner.Y * 0.45f), 1.3f);
    }

    private static void DrawWindow(SolidSvgWriter pen, BuildingPart part, WallPlane plane, Vector2 size)
    {
        var frame = plane.GetTone(part.GetPaint("frame", "darktimber"));
        // The glass skips GetTone, unlike the frame, so its colours don't depend on the wall.
        var glass = part.GetPaint("paint", "window");
        var inner = size - new Vector2(0.1f, 0.1f);
        pen.AddOverlay(frame.Hex, 1, plane.GetRectangle(-size.X / 2, 0, size.X, size.Y));
        pen.AddOverlay(pen.DefineVerticalGradient(glass, glass.Light), 1, plane.GetRectangle(-inner.X / 2, 0.05f, inner.X, inner.Y));
        var bars = part.Read("bars", 1);
        for (var i = 1; i <= bars; i++)
        {
            // Spaces the bars evenly across the glass: one bar is in the middle, and two are a
            // sixth of the glass width to either side of it. With 0 bars, the loop doesn't run.
            var at = inner.X * (i / (bars + 1f) - 0.5f);
            pen.AddLine(frame.Hex, 1.2f, 1, plane.GetPoint(at, 0.05f), plane.GetPoint(at, inner.Y + 0.05f));
        }
        // The sill lies just below the window's lower edge and juts out 0.03 at each side.
        pen.AddLine(frame.Light.Hex, 1.4f, 0.9f, plane.GetPoint(-size.X / 2 - 0.03f, -0.02f), plane.GetPoint(size.X / 2 + 0.03f, -0.02f));
    }

    private static void DrawHanging(SolidSvgWriter pen, BuildingPart part, WallPlane plane, Vector2 size)
    {
        var (paint, half) = (plane.GetTone(part.GetPaint("paint", "vermilion")), size.X / 2);
        // The fourth point raises the middle of the lower edge by 12% of the height, which cuts a
        // notch between two tips. The line below repeats the first point to close the outline.
        Vector2[] cloth = [plane.GetPoint(-half, size.Y), plane.GetPoint(half, size.Y), plane.GetPoint(half, 0), plane.GetPoint(0, size.Y * 0.12f), plane.GetPoint(-half, 0)];
        pen.AddLine(paint.Line.Hex, 2.2f, 1, [.. cloth, cloth[0]]);
        pen.AddOverlay(pen.DefineVerticalGradient(paint.Light, paint), 1, cloth);
        // The size of the emblem follows the width of the cloth: 0.34 gives 4.08, in units of the
        // drawing instead of cells.
        pen.AddDot(part.GetPaint("emblem", "gold").Hex, plane.GetPoint(0, size.Y * 0.62f), size.X * 12);
        pen.AddLine(part.GetPaint("emblem", "gold").Hex, 1.6f, 1, plane.GetPoint(-half, size.Y), plane.GetPoint(half, size.Y));
    }

    private static void DrawSign(SolidSvgWriter pen, BuildingPart part, WallPlane plane, Vector2 size)
    {
        var (paint, frame) = (plane.GetTone(part.GetPaint("paint", "paper")), plane.GetTone(part.GetPaint("frame", "timber")));
        var at = plane.GetRectangle(-size.X / 2, 0, size.X, size.Y);
        // The wider dark line must come first: the narrower one covers its middle and leaves 1
        // unit on either side. The panel then hides the inner half of both.
        pen.AddLine(frame.Line.Hex, 4.6f, 1, [.. at, at[0]]);
        pen.AddLine(frame.Hex, 2.6f, 1, [.. at, at[0]]);
        pen.AddOverlay(paint.Hex, 1, at);
        // Moves the origin from the lower edge to the middle of the panel, so that shapes around
        // 0,0 are centred on the sign.
        DrawSvgShapes(pen, part, plane.MoveTo(new Vector2(0, size.Y / 2)));
    }

    private static void DrawSvgShapes(SolidSvgWriter pen, BuildingPart part, WallPlane plane)
    {
        // The group's matrix puts the shapes onto the slanted plane, so they keep plain
        // coordinates with y down. At scale 1, 50 units span a cell; at scale 2, 25 do. The
        // closing tag must follow, or later shapes would be transformed, too.
        pen.AddSvg($"<g transform=\"{FreeDrawing.GetTransform(plane, part.Read("scale", 1f))}\">");
        pen.AddSvg(FreeDrawing.CopyShapes(part));
        pen.AddSvg("</g>");
    }
}
