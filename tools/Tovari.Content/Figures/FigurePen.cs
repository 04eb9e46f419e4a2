using System.Globalization;
using System.Numerics;
using System.Text;

namespace Tovari.Content;

/// <summary>
/// Draws round things as the tilted camera of the field sees them. Places are cells: x runs to the upper right, z to the upper
/// left, y up, and the unit's feet stand at 0,0,0. Light comes from the upper left.
/// </summary>
internal sealed class FigurePen
{
    /// <summary>Half a cell's diamond, and the height of something as high as a cell is wide; 20 units are one of the world.</summary>
    private const float HalfWidth = 35.36f;
    private const float HalfHeight = 24.37f;
    private const float Rise = 36.23f;

    private const string Outline = "#4a3548";
    private const float OutlineWidth = 2.4f;

    private readonly StringBuilder shapes = new();
    private Vector2 min = new(float.MaxValue);
    private Vector2 max = new(float.MinValue);

    /// <summary>A limb, a lance, a wheel's rim: round, with a light upper side.</summary>
    /// <param name="radius">In cells.</param>
    public void Tube(FigurePaint paint, float radius, Vector3 from, Vector3 to)
    {
        var width = radius * 2 * HalfWidth;
        var path = $"M{Point(from, width)} {Point(to, width)}";
        Stroke(path, Outline, width + OutlineWidth * 1.6f, 1);
        Stroke(path, paint.Hex, width, 1);
        var light = new Vector3(-0.25f, 0.6f, 0.25f) * radius;
        Stroke($"M{Point(from + light, 0)} {Point(to + light, 0)}", paint.Lighter(0.25f).Hex, width * 0.3f, 0.8f);
    }

    public void Ball(FigurePaint paint, Vector3 at, float radius)
    {
        var (middle, size) = (Project(at), radius * HalfWidth * 1.2f);
        Ellipse(paint.Darker(0.16f), true, 1, middle, size, size * 0.94f);
        Ellipse(paint, false, 1, middle + new Vector2(-0.1f, -0.12f) * size, size * 0.84f, size * 0.76f);
        Ellipse(paint.Lighter(0.28f), false, 0.75f, middle + new Vector2(-0.3f, -0.36f) * size, size * 0.36f, size * 0.26f);
    }

    /// <summary>The upper half of a ball: a helmet, or hair that leaves the face free.</summary>
    public void Cap(FigurePaint paint, Vector3 at, float radius)
    {
        var (middle, size) = (Project(at), radius * HalfWidth * 1.2f);
        var (left, right, rim) = (middle.X - size, middle.X + size, size * 0.3f);
        Touch(middle - new Vector2(size, size * 1.05f));
        Touch(middle + new Vector2(size, rim));
        shapes.Append(CultureInfo.InvariantCulture,
            $"<path d=\"M{left:0.#},{middle.Y:0.#}A{size:0.#},{size * 1.05f:0.#} 0 0 1 {right:0.#},{middle.Y:0.#}A{size:0.#},{rim:0.#} 0 0 1 {left:0.#},{middle.Y:0.#}Z\" fill=\"{paint.Hex}\"");
        End(true);
        Ellipse(paint.Lighter(0.28f), false, 0.8f, middle + new Vector2(-0.36f, -0.52f) * size, size * 0.32f, size * 0.22f);
    }

    /// <summary>A round wall that may narrow to a point.</summary>
    public void Drum(FigurePaint paint, Vector3 at, float radius, float topRadius, float height)
    {
        var (low, high) = (Project(at), Project(at + new Vector3(0, height, 0)));
        var (wide, narrow) = (radius * 1.414f * new Vector2(HalfWidth, HalfHeight), topRadius * 1.414f * new Vector2(HalfWidth, HalfHeight));
        Touch(low - wide);
        Touch(low + wide);
        Touch(high);
        shapes.Append(CultureInfo.InvariantCulture,
            $"<path d=\"M{low.X - wide.X:0.#},{low.Y:0.#}A{wide.X:0.#},{wide.Y:0.#} 0 0 0 {low.X + wide.X:0.#},{low.Y:0.#}L{high.X + narrow.X:0.#},{high.Y:0.#}L{high.X - narrow.X:0.#},{high.Y:0.#}Z\" fill=\"{paint.Hex}\"");
        End(true);
        if (topRadius > 0)
            Ellipse(paint.Lighter(0.18f), true, 1, high, narrow.X, narrow.Y);
    }

    public string ToSvg()
    {
        var margin = new Vector2(OutlineWidth + 1);
        var (from, size) = (min - margin, max - min + margin * 2);
        return string.Create(CultureInfo.InvariantCulture,
            $"""<svg xmlns="http://www.w3.org/2000/svg" width="{size.X:0.##}" height="{size.Y:0.##}" viewBox="{from.X:0.##} {from.Y:0.##} {size.X:0.##} {size.Y:0.##}" data-pivot="{-from.X / size.X:0.####},{1 + from.Y / size.Y:0.####}">{shapes}</svg>""");
    }

    private static Vector2 Project(Vector3 at) => new((at.X - at.Z) * HalfWidth, -(at.X + at.Z) * HalfHeight - at.Y * Rise);

    private string Point(Vector3 at, float width)
    {
        var point = Project(at);
        Touch(point - new Vector2(width / 2));
        Touch(point + new Vector2(width / 2));
        return string.Create(CultureInfo.InvariantCulture, $"{point.X:0.#},{point.Y:0.#}");
    }

    private void Touch(Vector2 point) => (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));

    private void Ellipse(FigurePaint paint, bool hasEdge, float opacity, Vector2 middle, float radiusX, float radiusY)
    {
        Touch(middle - new Vector2(radiusX, radiusY));
        Touch(middle + new Vector2(radiusX, radiusY));
        shapes.Append(CultureInfo.InvariantCulture,
            $"<ellipse cx=\"{middle.X:0.#}\" cy=\"{middle.Y:0.#}\" rx=\"{radiusX:0.#}\" ry=\"{radiusY:0.#}\" fill=\"{paint.Hex}\" opacity=\"{opacity:0.##}\"");
        End(hasEdge);
    }

    private void End(bool hasEdge)
    {
        if (hasEdge)
            shapes.Append(CultureInfo.InvariantCulture, $" stroke=\"{Outline}\" stroke-width=\"{OutlineWidth:0.#}\" stroke-linejoin=\"round\"");
        shapes.Append("/>");
    }

    private void Stroke(string path, string color, float width, float opacity) => shapes.Append(CultureInfo.InvariantCulture,
        $"<path d=\"{path}\" fill=\"none\" stroke=\"{color}\" stroke-width=\"{width:0.#}\" stroke-linecap=\"round\" opacity=\"{opacity:0.##}\"/>");
}
