using System.Globalization;
using System.Numerics;
using System.Text;

namespace Tovari.Content;

/// <summary>
/// Draws things of the field as the tilted camera sees them. Places are cells: x runs to the upper right, z to the upper left,
/// y up; 0,0,0 is the middle of the ground plan. Light comes from the upper left.
/// </summary>
internal sealed class SketchPen
{
    /// <summary>Half a cell's diamond, and the height of something as high as a cell is wide; 20 units are one of the world.</summary>
    private const float HalfWidth = 35.36f;
    private const float HalfHeight = 24.37f;
    private const float Rise = 36.23f;

    private const string Outline = "#4a3548";
    private const float OutlineWidth = 2.4f;

    private readonly StringBuilder shadows = new();
    private readonly StringBuilder shapes = new();
    private Vector2 min = new(float.MaxValue);
    private Vector2 max = new(float.MinValue);

    public static Vector2 Project(Vector3 at) => new((at.X - at.Z) * HalfWidth, -(at.X + at.Z) * HalfHeight - at.Y * Rise);

    /// <summary>A face of several corners. Without an edge it has no outline.</summary>
    public void Face(SketchColor color, bool hasEdge, params ReadOnlySpan<Vector3> corners)
    {
        var path = new StringBuilder("M");
        foreach (var corner in corners)
            path.Append(Point(corner)).Append(' ');
        Path(path.Append('Z').ToString(), color.Hex, hasEdge ? OutlineWidth : 0, 1);
    }

    public void Line(SketchColor color, float width, float opacity, Vector3 from, Vector3 to)
        => Stroke($"M{Point(from)} {Point(to)}", color.Hex, width, opacity);

    /// <summary>Bends down in its middle.</summary>
    public void Curve(SketchColor color, float width, float opacity, Vector3 from, Vector3 to, float sag)
        => Stroke($"M{Point(from)}{Bend(from, to, sag)}", color.Hex, width, opacity);

    /// <summary>A face whose edges hang through, as those of roofs do. Each corner says how much the way to the next one does.</summary>
    public void Sail(SketchColor color, params ReadOnlySpan<(Vector3 At, float Sag)> corners)
    {
        var path = new StringBuilder("M").Append(Point(corners[0].At));
        for (var i = 0; i < corners.Length; i++)
            path.Append(Bend(corners[i].At, corners[(i + 1) % corners.Length].At, corners[i].Sag));
        Path(path.Append('Z').ToString(), color.Hex, OutlineWidth, 1);
    }

    /// <summary>A pole, a barrel, a log: round, with a light upper side.</summary>
    /// <param name="radius">In cells.</param>
    public void Tube(SketchColor color, float radius, Vector3 from, Vector3 to)
    {
        var width = radius * 2 * HalfWidth;
        var path = $"M{Point(from, width)} {Point(to, width)}";
        Stroke(path, Outline, width + OutlineWidth * 1.6f, 1);
        Stroke(path, color.Hex, width, 1);
        var light = new Vector3(-0.25f, 0.6f, 0.25f) * radius;
        Stroke($"M{Point(from + light)} {Point(to + light)}", color.Lighter(0.22f).Hex, width * 0.3f, 0.8f);
    }

    /// <summary>A disc that lies flat.</summary>
    public void Disc(SketchColor color, bool hasEdge, Vector3 at, float radius)
        => Ellipse(color, hasEdge, 1, Project(at), radius * HalfWidth * 1.414f, radius * HalfHeight * 1.414f);

    public void Ball(SketchColor color, Vector3 at, float radius)
    {
        var (middle, size) = (Project(at), radius * HalfWidth * 1.2f);
        Ellipse(color.Darker(0.16f), true, 1, middle, size, size * 0.92f);
        Ellipse(color, false, 1, middle + new Vector2(-0.1f, -0.12f) * size, size * 0.84f, size * 0.74f);
        Ellipse(color.Lighter(0.25f), false, 0.75f, middle + new Vector2(-0.32f, -0.38f) * size, size * 0.34f, size * 0.24f);
    }

    /// <summary>A round wall that may narrow towards its top.</summary>
    public void Drum(SketchColor color, SketchColor top, Vector3 at, float radius, float topRadius, float height)
    {
        var (low, high) = (Project(at), Project(at + new Vector3(0, height, 0)));
        var (lowSize, highSize) = (radius * 1.414f * new Vector2(HalfWidth, HalfHeight), topRadius * 1.414f * new Vector2(HalfWidth, HalfHeight));
        Touch(low - lowSize);
        Touch(low + lowSize);
        var side = string.Create(CultureInfo.InvariantCulture,
            $"M{low.X - lowSize.X:0.#},{low.Y:0.#}A{lowSize.X:0.#},{lowSize.Y:0.#} 0 0 0 {low.X + lowSize.X:0.#},{low.Y:0.#}L{high.X + highSize.X:0.#},{high.Y:0.#}L{high.X - highSize.X:0.#},{high.Y:0.#}Z");
        Path(side, color.Hex, OutlineWidth, 1);
        var shade = string.Create(CultureInfo.InvariantCulture,
            $"M{low.X + lowSize.X * 0.25f:0.#},{low.Y + lowSize.Y * 0.97f:0.#}A{lowSize.X:0.#},{lowSize.Y:0.#} 0 0 0 {low.X + lowSize.X:0.#},{low.Y:0.#}L{high.X + highSize.X:0.#},{high.Y:0.#}L{high.X + highSize.X * 0.25f:0.#},{high.Y + highSize.Y * 0.97f:0.#}Z");
        Path(shade, color.Darker(0.3f).Hex, 0, 0.6f);
        if (topRadius > 0)
            Ellipse(top, true, 1, high, highSize.X, highSize.Y);
    }

    /// <summary>What stands on that ground and is so high darkens the ground to its right.</summary>
    public void Shadow(Vector3 at, Vector2 size, float height)
    {
        var (x, z) = (size.X / 2, size.Y / 2);
        var fall = new Vector3(height * 0.45f, 0, -height * 0.45f);
        Span<Vector3> corners =
        [
            at + new Vector3(-x, 0, -z), at + new Vector3(-x, 0, z), at + new Vector3(x, 0, z),
            at + new Vector3(x, 0, z) + fall, at + new Vector3(x, 0, -z) + fall, at + new Vector3(-x, 0, -z) + fall,
        ];
        shadows.Append("<path d=\"M");
        foreach (var corner in corners)
            shadows.Append(Point(corner with { Y = 0 })).Append(' ');
        shadows.Append("Z\"/>");
    }

    public string ToSvg()
    {
        var margin = new Vector2(OutlineWidth + 2);
        var (from, size) = (min - margin, max - min + margin * 2);
        return string.Create(CultureInfo.InvariantCulture,
            $"""<svg xmlns="http://www.w3.org/2000/svg" width="{size.X:0.##}" height="{size.Y:0.##}" viewBox="{from.X:0.##} {from.Y:0.##} {size.X:0.##} {size.Y:0.##}" data-pivot="{-from.X / size.X:0.####},{1 + from.Y / size.Y:0.####}"><g fill="#2f3a2a" opacity="0.24">{shadows}</g>{shapes}</svg>""");
    }

    private string Bend(Vector3 from, Vector3 to, float sag) => $"Q{Point((from + to) / 2 - new Vector3(0, sag, 0))} {Point(to)}";

    private string Point(Vector3 at, float width = 0)
    {
        var point = Project(at);
        Touch(point - new Vector2(width));
        Touch(point + new Vector2(width));
        return string.Create(CultureInfo.InvariantCulture, $"{point.X:0.#},{point.Y:0.#}");
    }

    private void Touch(Vector2 point) => (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));

    private void Ellipse(SketchColor color, bool hasEdge, float opacity, Vector2 middle, float radiusX, float radiusY)
    {
        Touch(middle - new Vector2(radiusX, radiusY));
        Touch(middle + new Vector2(radiusX, radiusY));
        shapes.Append(CultureInfo.InvariantCulture,
            $"<ellipse cx=\"{middle.X:0.#}\" cy=\"{middle.Y:0.#}\" rx=\"{radiusX:0.#}\" ry=\"{radiusY:0.#}\" fill=\"{color.Hex}\" opacity=\"{opacity:0.##}\"");
        AppendEdge(hasEdge ? OutlineWidth : 0);
    }

    private void Path(string path, string fill, float edge, float opacity)
    {
        shapes.Append(CultureInfo.InvariantCulture, $"<path d=\"{path}\" fill=\"{fill}\" opacity=\"{opacity:0.##}\"");
        AppendEdge(edge);
    }

    private void AppendEdge(float width)
    {
        if (width > 0)
            shapes.Append(CultureInfo.InvariantCulture, $" stroke=\"{Outline}\" stroke-width=\"{width:0.#}\" stroke-linejoin=\"round\"");
        shapes.Append("/>");
    }

    private void Stroke(string path, string color, float width, float opacity) => shapes.Append(CultureInfo.InvariantCulture,
        $"<path d=\"{path}\" fill=\"none\" stroke=\"{color}\" stroke-width=\"{width:0.#}\" stroke-linecap=\"round\" opacity=\"{opacity:0.##}\"/>");
}
