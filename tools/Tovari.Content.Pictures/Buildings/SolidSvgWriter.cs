using System.Globalization;
using System.Numerics;
using System.Text;

namespace Tovari.Content;

/// <summary>Collects the SVG shapes of one solid. Only areas and the shapes of <see cref="AddOutlineShapes"/> have an outline.</summary>
internal sealed class SolidSvgWriter(string id)
{
    /// <summary>Width of the thin outline of solids, in units of the drawing. The outline around the whole building is thicker.</summary>
    public const float InnerLineWidth = 1.1f;

    private readonly StringBuilder definitions = new();
    private readonly StringBuilder areas = new();
    private readonly StringBuilder outlineShapes = new();
    private readonly StringBuilder shapes = new();
    private int definitionCount;

    /// <summary>The upper left corner of the solid on the screen, in units of the drawing.</summary>
    public Vector2 Min { get; private set; } = new(float.MaxValue);

    /// <summary>The lower right corner of the solid on the screen, in units of the drawing.</summary>
    public Vector2 Max { get; private set; } = new(float.MinValue);

    public string Definitions => definitions.ToString();

    public string Shapes => shapes.ToString();

    /// <summary>Draws a line along the edges of the areas and outline shapes. The solid, drawn later, hides the inner half of the line.</summary>
    public void AppendOutline(StringBuilder svg, string color, float width)
        => svg.Append(CultureInfo.InvariantCulture, $"<g fill=\"{color}\" stroke=\"{color}\" stroke-width=\"{width * 2}\"><path d=\"{areas}\"/>{outlineShapes}</g>");

    public void AddArea(string fill, IEnumerable<Vector3> corners) => AddArea(fill, corners.Select(FieldProjection.Project).ToArray());

    public void AddArea(string fill, params Vector2[] corners)
    {
        var points = ToPoints(corners);
        foreach (var corner in corners)
            (Min, Max) = (Vector2.Min(Min, corner), Vector2.Max(Max, corner));
        areas.Append($"M{points}Z");
        // The drawing library reads polygons much faster than paths.
        shapes.Append($"<polygon points=\"{points}\" fill=\"{fill}\"/>");
    }

    /// <summary>Draws a polygon that isn't part of the outline.</summary>
    public void AddOverlay(string fill, float opacity, params Vector2[] corners)
        => shapes.Append(CultureInfo.InvariantCulture, $"<polygon points=\"{ToPoints(corners)}\" fill=\"{fill}\" fill-opacity=\"{opacity:0.##}\"/>");

    public void AddOverlay(string fill, float opacity, IEnumerable<Vector3> corners) => AddOverlay(fill, opacity, corners.Select(FieldProjection.Project).ToArray());

    public void AddLine(string stroke, float width, float opacity, params Vector2[] points) => shapes.Append(CultureInfo.InvariantCulture,
        $"<polyline points=\"{ToPoints(points)}\" fill=\"none\" stroke=\"{stroke}\" stroke-width=\"{width:0.##}\" stroke-opacity=\"{opacity:0.##}\"/>");

    public void AddLine(string stroke, float width, float opacity, IEnumerable<Vector3> points)
        => AddLine(stroke, width, opacity, points.Select(FieldProjection.Project).ToArray());

    /// <summary>Draws a line with a dark edge, such as a pole.</summary>
    public void AddRod(Paint paint, float width, params Vector2[] points)
    {
        foreach (var point in points)
            (Min, Max) = (Vector2.Min(Min, point - new Vector2(width)), Vector2.Max(Max, point + new Vector2(width)));
        AddLine(paint.Line.Hex, width + InnerLineWidth * 2, 1, points);
        AddLine(paint.Hex, width, 1, points);
        if (width > 2.4f)
            AddLine(paint.Light.Hex, width * 0.3f, 0.8f, [.. points.Select(p => p - new Vector2(width * 0.18f, width * 0.2f))]);
    }

    public void AddDot(string fill, Vector2 at, float radius, float opacity = 1) => shapes.Append(CultureInfo.InvariantCulture,
        $"<circle cx=\"{at.X:0.#}\" cy=\"{at.Y:0.#}\" r=\"{radius:0.##}\" fill=\"{fill}\" fill-opacity=\"{opacity:0.##}\"/>");

    public void AddSvg(string svg) => shapes.Append(svg);

    /// <summary>Adds shapes to the outline and to the bounds of the solid. <see cref="AddSvg"/> draws the shapes themselves.</summary>
    /// <param name="svg">The shapes without colours; empty to extend only the bounds.</param>
    public void AddOutlineShapes(string svg, Vector2 min, Vector2 max)
    {
        outlineShapes.Append(svg);
        (Min, Max) = (Vector2.Min(Min, min), Vector2.Max(Max, max));
    }

    /// <summary>Defines a vertical gradient and returns the reference to it.</summary>
    public string DefineVerticalGradient(Paint above, Paint below) => DefineGradient(
        $"x1=\"0\" y1=\"0\" x2=\"0\" y2=\"1\"><stop stop-color=\"{above.Hex}\"/><stop offset=\"1\" stop-color=\"{below.Hex}\"/>", "linearGradient");

    /// <summary>Defines a horizontal gradient for a round solid that is lit from the left, and returns the reference to it.</summary>
    public string DefineRoundGradient(Paint paint, float left, float right) => DefineGradient(string.Create(CultureInfo.InvariantCulture,
        $"gradientUnits=\"userSpaceOnUse\" x1=\"{left:0.#}\" y1=\"0\" x2=\"{right:0.#}\" y2=\"0\"><stop stop-color=\"{paint.Hex}\"/><stop offset=\".24\" stop-color=\"{paint.Light.Mix(paint, 0.3f).Hex}\"/><stop offset=\".48\" stop-color=\"{paint.Hex}\"/><stop offset=\".74\" stop-color=\"{paint.Shade.Hex}\"/><stop offset=\"1\" stop-color=\"{paint.Shade.Mix(paint.Line, 0.2f).Hex}\"/>"),
        "linearGradient");

    public void AddGlow(Paint paint, Vector2 at, float radius)
    {
        (Min, Max) = (Vector2.Min(Min, at - new Vector2(radius)), Vector2.Max(Max, at + new Vector2(radius)));
        AddDot(DefineGradient(
            $"><stop stop-color=\"{paint.Light.Hex}\" stop-opacity=\".75\"/><stop offset=\".4\" stop-color=\"{paint.Hex}\" stop-opacity=\".32\"/><stop offset=\"1\" stop-color=\"{paint.Hex}\" stop-opacity=\"0\"/>",
            "radialGradient"), at, radius);
    }

    /// <summary>Defines a clip path and returns its id.</summary>
    public string DefineClipPath(params Vector2[] corners)
    {
        var name = $"{id}c{definitionCount++}";
        definitions.Append($"<clipPath id=\"{name}\"><polygon points=\"{ToPoints(corners)}\"/></clipPath>");
        return name;
    }

    public static string ToPoints(IEnumerable<Vector2> points)
        => string.Join(' ', points.Select(static point => string.Create(CultureInfo.InvariantCulture, $"{point.X:0.#},{point.Y:0.#}")));

    private string DefineGradient(string content, string kind)
    {
        var name = $"{id}g{definitionCount++}";
        definitions.Append($"<{kind} id=\"{name}\" {content}</{kind}>");
        return $"url(#{name})";
    }
}
