using SkiaSharp;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Reads the outlines of SVG elements. A path with the attribute "width" becomes a shape around its line, such as a limb.</summary>
internal static class ShapePath
{
    /// <summary>Target distance between the points that approximate a curve, in units of the drawing.</summary>
    private const float Step = 2.5f;

    /// <param name="thickness">The thickness of the shape, which determines the width of light and shade.</param>
    public static SKPath Read(SourceElement element, out float thickness)
    {
        var path = Read(element);
        thickness = element.Name == "path" && element.FindAttribute("width") is { } width
            ? ReadNumbers(width).Max()
            : Math.Min(path.Bounds.Width, path.Bounds.Height);
        return path;
    }

    public static float ReadNumber(SourceElement element, string name, float fallback)
        => element.FindAttribute(name) is { } attribute ? ReadNumber(attribute) : fallback;

    public static float ReadNumber(SourceAttribute attribute) => ReadNumbers(attribute)[0];

    /// <summary>Reads numbers that are separated by blanks or commas.</summary>
    public static float[] ReadNumbers(SourceAttribute attribute) => [.. attribute.Value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
        .Select(text => ValueParser.TryParse<float>(text, out var number) ? number : throw CreateException(attribute))];

    private static SKPath Read(SourceElement element)
    {
        using var path = new SKPathBuilder();
        switch (element.Name)
        {
            case "circle":
                path.AddCircle(Number("cx"), Number("cy"), Number("r"));
                break;
            case "ellipse":
                path.AddOval(SKRect.Create(Number("cx") - Number("rx"), Number("cy") - Number("ry"), Number("rx") * 2, Number("ry") * 2));
                break;
            case "rect":
                var box = SKRect.Create(Number("x"), Number("y"), Number("width"), Number("height"));
                path.AddRoundRect(box, Number("rx"), Number("rx"));
                break;
            default:
                var d = element.FindAttribute("d") ?? new SourceAttribute("d", "", element.Place);
                var line = d.Value.Length > 0 ? SKPath.ParseSvgPathData(d.Value) : null;
                return line == null ? throw CreateException(d) : element.FindAttribute("width") is { } width ? CreateThickPath(line, ReadNumbers(width)) : line;
        }
        return path.Detach();

        float Number(string name) => ReadNumber(element, name, 0);
    }

    /// <summary>Moves every point of a path, and approximates curves by short lines.</summary>
    public static SKPath Transform(SKPath path, Func<SKPoint, SKPoint> move)
    {
        using var bent = new SKPathBuilder();
        using var pieces = path.CreateRawIterator();
        var p = new SKPoint[4];
        while (pieces.Next(p) is var verb && verb != SKPathVerb.Done)
        {
            if (verb == SKPathVerb.Move)
                bent.MoveTo(move(p[0]));
            else if (verb == SKPathVerb.Close)
                bent.Close();
            else
            {
                var lastPointIndex = verb == SKPathVerb.Line ? 1 : verb == SKPathVerb.Cubic ? 3 : 2;
                var weight = verb == SKPathVerb.Conic ? pieces.ConicWeight() : 1;
                var steps = Math.Clamp((int)(Enumerable.Range(0, lastPointIndex).Sum(i => SKPoint.Distance(p[i], p[i + 1])) / Step), 1, 80);
                for (var i = 1; i <= steps; i++)
                    bent.LineTo(move(GetCurvePoint(p, lastPointIndex, weight, (float)i / steps)));
            }
        }
        return bent.Detach();
    }

    /// <summary>Returns a point on a line or Bézier curve.</summary>
    /// <param name="lastPointIndex">1 for a line, 2 for a quadratic or conic curve, 3 for a cubic curve.</param>
    /// <param name="weight">The weight of the middle point of a conic curve; otherwise 1.</param>
    /// <param name="t">From 0 (the start) to 1 (the end).</param>
    private static SKPoint GetCurvePoint(SKPoint[] p, int lastPointIndex, float weight, float t)
    {
        var s = 1 - t;
        if (lastPointIndex == 1)
            return GetWeightedMean((s, p[0]), (t, p[1]));
        if (lastPointIndex == 3)
            return GetWeightedMean((s * s * s, p[0]), (3 * s * s * t, p[1]), (3 * s * t * t, p[2]), (t * t * t, p[3]));
        return GetWeightedMean((s * s, p[0]), (2 * s * t * weight, p[1]), (t * t, p[2]));
    }

    private static SKPoint GetWeightedMean(params ReadOnlySpan<(float Weight, SKPoint Point)> points)
    {
        var (x, y, sum) = (0f, 0f, 0f);
        foreach (var (weight, point) in points)
            (x, y, sum) = (x + weight * point.X, y + weight * point.Y, sum + weight);
        return new SKPoint(x / sum, y / sum);
    }

    /// <param name="widths">The widths, evenly distributed from the beginning to the end of each line. The ends are round.</param>
    private static SKPath CreateThickPath(SKPath lines, float[] widths)
    {
        using var old = lines;
        using var path = new SKPathBuilder();
        using var measure = new SKPathMeasure(lines, false, 4);
        do
        {
            var (count, sides) = (Math.Max(6, (int)(measure.Length / Step)), new List<SKPoint>());
            for (var i = -4; i <= count + 4; i++)
            {
                // Beyond both ends, the points form a round cap.
                var t = Math.Clamp((float)i / count, 0, 1);
                var capAngle = (i < 0 ? i : i > count ? i - count : 0) * MathF.PI / 8;
                measure.GetPositionAndTangent(t * measure.Length, out var at, out var along);
                var half = GetWidth(widths, t) / 2;
                var (side, ahead) = (MathF.Cos(capAngle) * half, MathF.Sin(capAngle) * half);
                // Inserted in the middle: the list follows one side of the line forwards and the other side back.
                sides.Insert(sides.Count / 2, at + new SKPoint(along.X * ahead - along.Y * side, along.Y * ahead + along.X * side));
                sides.Insert(sides.Count / 2 + 1, at + new SKPoint(along.X * ahead + along.Y * side, along.Y * ahead - along.X * side));
            }
            path.AddPoly([.. sides], true);
        }
        while (measure.NextContour());
        return path.Detach();
    }

    private static float GetWidth(float[] widths, float t)
    {
        var place = t * (widths.Length - 1);
        var i = Math.Min((int)place, widths.Length - 2);
        if (i < 0)
            return widths[0];
        var part = place - i;
        // Smoothstep instead of linear interpolation: the outline has no kinks at the given widths.
        return float.Lerp(widths[i], widths[i + 1], part * part * (3 - 2 * part));
    }

    private static ContentException CreateException(SourceAttribute attribute)
        => new(attribute.Place, "CHR02", $"{attribute.Name} has the invalid value \"{attribute.Value}\"");
}
