using System.Numerics;

namespace Tovari.Content;

/// <summary>Walls with a flat top: a house below its roof, a plate, a crate. With "taper" it narrows upwards like the foot of a castle.</summary>
internal sealed class Box(BuildingPart part, Vector3 foot, Vector3 size) : Solid(part, foot, size)
{
    private const int CurveSteps = 6;

    private readonly float taper = part.Read("taper", 0f);
    private readonly string walls = part.Text("walls") ?? "plaster";

    public override Paint Paint { get; } = part.Paint("paint", part.Text("walls") ?? "plaster");

    public override Vector2 TopSize => new(Size.X - taper * 2, Size.Y - taper * 2);

    public override void Draw(SolidSvgWriter pen)
    {
        var top = Part.Paint("top", Paint.Light);
        pen.Area(pen.Fade(Paint.Light.Mix(Paint, 0.4f), Paint.Mix(Paint.Shade, 0.14f)), Face(true));
        pen.Area(pen.Fade(Paint.Shade, Paint.Shade.Mix(Paint.Shade.Shade, 0.5f)), Face(false));
        var roof = new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) }.Select(c => At(c.Item1, c.Item2, 1)).ToArray();
        pen.Area(top.Hex, roof);
        foreach (var isLeft in new[] { true, false })
            DrawWall(pen, isLeft);
        if (Part.Text("floor") is { } floor and not "none")
            DrawFloor(pen, floor, top);
        if (Above.Count > 0)
        {
            pen.Raw($"<g clip-path=\"url(#{pen.Clip([.. roof.Select(FieldProjection.Project)])})\" opacity=\".25\">");
            foreach (var solid in Above)
                pen.Mark(Paint.Shadow, 1, Shadow.Of(solid));
            pen.Raw("</g>");
        }
        pen.Line(Paint.Light.Light.Hex, 1.1f, 0.85f, [roof[3], roof[0], roof[1]]);
        foreach (var fitting in Fittings)
            Fitting.Draw(pen, fitting, WallPlane.Of(fitting.Text("side") ?? WallPlane.Left, Min, Max));
        if (Shaded > 0)
            Shade(pen);
    }

    /// <summary>Returns a point on a wall: across from -1 (left) to 1 (right), up from 0 to 1.</summary>
    private Vector3 OnWall(bool isLeft, float across, float up) => isLeft ? At(-1, -across, up) : At(across, -1, up);

    private Vector3 At(float x, float y, float up)
    {
        var inset = taper * (1 - MathF.Pow(1 - up, 1.9f));
        return Foot + new Vector3(x * (Size.X / 2 - inset), y * (Size.Y / 2 - inset), Size.Z * up);
    }

    private IEnumerable<Vector3> Face(bool isLeft)
    {
        var steps = taper > 0 ? CurveSteps : 1;
        for (var i = 0; i <= steps; i++)
            yield return OnWall(isLeft, 1, (float)i / steps);
        for (var i = steps; i >= 0; i--)
            yield return OnWall(isLeft, -1, (float)i / steps);
    }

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
                for (var at = 0.3f; at < width - 0.1f; at += 0.3f)
                    pen.Line(line, 0.9f, 0.5f, [OnWall(isLeft, at / width * 2 - 1, 0.02f), OnWall(isLeft, at / width * 2 - 1, 0.98f)]);
                break;
            case "logs":
                for (var at = 0.22f; at < Size.Z - 0.05f; at += 0.22f)
                    pen.Line(line, 1.1f, 0.7f, [OnWall(isLeft, -1, at / Size.Z), OnWall(isLeft, 1, at / Size.Z)]);
                break;
        }
        if (Part.Has("frame"))
            DrawFrame(pen, isLeft, width, isLeft ? Part.Paint("frame", "timber") : Part.Paint("frame", "timber").Shade);
    }

    /// <summary>Draws only some of the blocks, because all of them would make the wall look restless.</summary>
    private void DrawBlocks(SolidSvgWriter pen, bool isLeft, float width, Paint paint, Vector2 block)
    {
        var rows = Math.Max(1, (int)MathF.Round(Size.Z / block.Y));
        var columns = Math.Max(1, (int)MathF.Round(width / block.X));
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var (left, right) = (Across(column + row % 2 * 0.5f), Across(column + row % 2 * 0.5f + 1));
                var (bottom, top) = ((float)row / rows, (row + 1f) / rows);
                if ((column * 5 + row * 3 + (isLeft ? 0 : 2)) % 7 is not (0 or 1 or 4))
                    continue;
                pen.Mark(paint.Light.Hex, 0.22f, [OnWall(isLeft, left, bottom), OnWall(isLeft, right, bottom), OnWall(isLeft, right, top), OnWall(isLeft, left, top)]);
                pen.Line(paint.Line.Hex, 0.9f, 0.4f, [OnWall(isLeft, left, top), OnWall(isLeft, left, bottom), OnWall(isLeft, right, bottom)]);
            }
        }

        float Across(float column) => Math.Clamp(column / columns * 2 - 1, -1, 1);
    }

    private void DrawFrame(SolidSvgWriter pen, bool isLeft, float width, Paint timber)
    {
        var posts = Math.Max(1, (int)MathF.Round(width / Part.Read("bay", 1.3f)));
        for (var i = 0; i <= posts; i++)
        {
            var at = (i * 2f / posts - 1) * (1 - 0.08f / width);
            pen.Line(timber.Hex, 3.4f, 1, [OnWall(isLeft, at, 0.03f), OnWall(isLeft, at, 0.97f)]);
        }
        foreach (var up in new[] { 0.04f, 0.94f })
            pen.Line(timber.Hex, 3f, 1, [OnWall(isLeft, -1, up), OnWall(isLeft, 1, up)]);
    }

    private void DrawFloor(SolidSvgWriter pen, string floor, Paint top)
    {
        if (floor == "water")
        {
            for (var i = 0; i < Size.X * Size.Y; i++)
            {
                var (x, y) = (i * 0.755f % 1 * 1.8f - 0.9f, i * 0.57f % 1 * 1.8f - 0.9f);
                pen.Line(top.Light.Hex, 1.4f, 0.7f, FieldProjection.Project(At(x, y, 1)), FieldProjection.Project(At(x, y, 1)) + new Vector2(7 + i % 3 * 4, 0));
            }
            return;
        }
        var step = floor == "boards" ? 0.35f : 0.8f;
        for (var at = step; at < Size.Y - 0.1f; at += step)
            pen.Line(top.Line.Hex, 0.9f, 0.28f, [At(-1, at / Size.Y * 2 - 1, 1), At(1, at / Size.Y * 2 - 1, 1)]);
        for (var at = step; at < Size.X - 0.1f && floor == "slabs"; at += step)
            pen.Line(top.Line.Hex, 0.9f, 0.28f, [At(at / Size.X * 2 - 1, -1, 1), At(at / Size.X * 2 - 1, 1, 1)]);
    }

    private void Shade(SolidSvgWriter pen)
    {
        var down = 1 - Math.Min(0.8f, Shaded / Size.Z);
        foreach (var isLeft in new[] { true, false })
            pen.Mark(Paint.UnderEaves, 0.3f, [OnWall(isLeft, -1, 1), OnWall(isLeft, 1, 1), OnWall(isLeft, 1, down), OnWall(isLeft, -1, down)]);
    }
}
