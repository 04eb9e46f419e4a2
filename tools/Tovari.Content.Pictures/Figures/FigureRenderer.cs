using System.Numerics;

namespace Tovari.Content;

/// <summary>
/// Draws shapes like painted toys in sunlight: with three tones and a highlight, shadows below
/// protruding parts, thin lines between the parts and a thick outline around the figure.
/// </summary>
internal sealed class FigureRenderer
{
    /// <summary>Units of the drawing per cell.</summary>
    private const float UnitsPerCell = 50;

    /// <summary>Widths of lines, in units of the drawing.</summary>
    private const float ContourWidth = 2;
    private const float LineWidth = 1.1f;

    /// <summary>Each pixel of the picture is the mean of this number of pixels, horizontally and vertically.</summary>
    private const int Oversampling = 2;

    /// <summary>
    /// Minimum difference in depth at which a part casts a shadow on another, and at which there is a line between parts of the same paint. In cells.
    /// </summary>
    private const float MinDepthGap = 0.09f;

    /// <summary>Angle at which the camera of the battlefield looks down, in degrees.</summary>
    private const float CameraAngle = 43.57f;

    /// <summary>Space around the figure for its shadow on the ground, in cells.</summary>
    private const float MaxShadowLength = 0.7f;

    private static readonly Vector3 ContourColor = new(0.247f, 0.173f, 0.251f);

    /// <summary>The colour of shadows on the ground, with an opacity of 25 % and premultiplied alpha.</summary>
    private static readonly Vector4 ShadowColor = new Vector4(0.184f, 0.145f, 0.251f, 1) * 0.25f;

    /// <summary>Direction to the sun, relative to the picture: x points to the right, y up and z towards the viewer.</summary>
    private static readonly Vector3 SunDirection = Vector3.Normalize(new Vector3(-0.5f, 0.55f, 0.67f));
    private static readonly Vector3 HighlightDirection = Vector3.Normalize(SunDirection + Vector3.UnitZ);
    private static readonly Matrix4x4 SunView = GetViewMatrix(SunDirection);

    /// <summary>The view from a higher sun. It shortens shadows on the ground, so that the shadow of a weapon stays on its tower.</summary>
    private static readonly Matrix4x4 HighSunView = GetViewMatrix(Vector3.Normalize(new Vector3(-0.05f, 1, 0.32f)));
    private static readonly Vector2[] EdgeDirections = [new(1, 0), new(0.7f, 0.7f), new(0, 1), new(-0.7f, 0.7f), new(-1, 0), new(-0.7f, -0.7f), new(0, -1), new(0.7f, -0.7f)];

    private readonly IReadOnlyList<Shape> shapes;
    private readonly AtlasSettings settings;

    /// <summary>Pixels per unit of the drawing, before the picture is reduced to its final size.</summary>
    private readonly float oversampledDensity;
    private readonly Matrix4x4[] shapeMatrices;
    private readonly Matrix4x4[] inverseShapeMatrices;
    private readonly DepthMap map;
    private readonly DepthMap sunDepthMap;
    private readonly Matrix4x4 camera;

    /// <summary>Offsets to the pixels that are compared with a pixel to find the lines between parts.</summary>
    private readonly (int Right, int Down)[] edgeOffsets;

    private FigureRenderer(IReadOnlyList<Shape> shapes, Matrix4x4 turn, float lean, float shadowMargin, AtlasSettings settings)
    {
        (this.shapes, this.settings, oversampledDensity, camera) = (shapes, settings, settings.Density * Oversampling, GetCameraMatrix(CameraAngle - lean));
        edgeOffsets = Array.ConvertAll(EdgeDirections, side => ((int)MathF.Round(side.X * LineWidth * oversampledDensity), (int)MathF.Round(side.Y * LineWidth * oversampledDensity)));
        var view = turn * camera;
        shapeMatrices = [.. shapes.Select(s => s.ShapeToFigureMatrix * view)];
        inverseShapeMatrices = Array.ConvertAll(shapeMatrices, static matrix => Matrix4x4.Invert(matrix, out var inverse) ? inverse : default);
        map = new DepthMap(shapes, view, UnitsPerCell * oversampledDensity, (ContourWidth + 1) / UnitsPerCell + shadowMargin);
        sunDepthMap = new DepthMap(shapes, view * SunView, UnitsPerCell * settings.Density, 0);
    }

    /// <param name="turn">Rotation around the vertical axis, from x towards z, in radians.</param>
    /// <param name="lean">Angle by which the figure is tilted away from the viewer to show its face, in degrees.</param>
    /// <param name="hasShadow">Whether to draw a shadow on the ground. The game itself draws those of units.</param>
    public static DrawnPicture Draw(string name, IReadOnlyList<Shape> shapes, float turn, float lean, bool hasShadow, AtlasSettings settings)
    {
        var rotation = Matrix4x4.CreateRotationY(-turn);
        var renderer = new FigureRenderer(shapes, rotation, lean, hasShadow ? MaxShadowLength : 0, settings);
        var colors = new Vector4[renderer.map.ShapeIndices.Length];
        for (int y = 0, i = 0; y < renderer.map.Height; y++)
        {
            for (var x = 0; x < renderer.map.Width; x++, i++)
            {
                if (renderer.map.ShapeIndices[i] >= 0)
                    colors[i] = new Vector4(renderer.GetColor(x, y), 1);
            }
        }
        renderer.DrawContour(colors);
        if (hasShadow)
            renderer.DrawShadow(colors, new DepthMap(shapes, rotation * HighSunView, UnitsPerCell * settings.Density, 0));
        return renderer.Downsample(name, colors);
    }

    /// <summary>Returns the view of a camera that looks down by an angle, diagonally between the x and z axes.</summary>
    private static Matrix4x4 GetCameraMatrix(float degrees)
    {
        var ((sin, cos), half) = (MathF.SinCos(degrees * MathF.PI / 180), MathF.Sqrt(0.5f));
        return new Matrix4x4(half, sin * half, -cos * half, 0, 0, cos, sin, 0, -half, sin * half, -cos * half, 0, 0, 0, 0, 1);
    }

    private static Matrix4x4 GetViewMatrix(Vector3 directionToViewer)
    {
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, directionToViewer));
        var up = Vector3.Cross(directionToViewer, right);
        return new Matrix4x4(right.X, up.X, directionToViewer.X, 0, right.Y, up.Y, directionToViewer.Y, 0, right.Z, up.Z, directionToViewer.Z, 0, 0, 0, 0, 1);
    }

    private Vector3 GetColor(int x, int y)
    {
        var shapeIndex = map.ShapeIndices[y * map.Width + x];
        var (shape, viewPoint) = (shapes[shapeIndex], map.GetVisiblePoint(x, y));
        var shapePoint = Vector3.Transform(viewPoint, inverseShapeMatrices[shapeIndex]);
        var paint = shape.Paint;
        foreach (var mark in shape.Marks)
        {
            if (mark.Contains(shapePoint))
                paint = mark.Paint;
        }
        if (IsEdge(x, y))
            return paint.Line;
        var normal = Vector3.Normalize(Vector3.TransformNormal(shape.GetNormal(shapePoint), shapeMatrices[shapeIndex]));
        var sun = Vector3.Dot(normal, SunDirection);
        if (paint.IsLuminous)
            return sun > 0.7f ? paint.Light : paint.Value;
        if (sun < 0.2f || IsShaded(viewPoint))
            return paint.Shade;
        // Marks such as eyes have no highlight.
        if (Vector3.Dot(normal, HighlightDirection) > 0.985f && paint == shape.Paint)
            return Vector3.Lerp(paint.Light, Vector3.One, 0.5f);
        return sun > 0.78f ? paint.Light : paint.Value;
    }

    private bool IsShaded(Vector3 viewPoint) => sunDepthMap.IsHidden(Vector3.Transform(viewPoint, SunView), MinDepthGap);

    private void DrawShadow(Vector4[] colors, DepthMap highSunDepthMap)
    {
        var toSun = Matrix4x4.Transpose(camera) * HighSunView;
        for (int y = 0, i = 0; y < map.Height; y++)
        {
            for (var x = 0; x < map.Width; x++, i++)
            {
                if (colors[i].W > 0)
                    continue;
                // The ground is where the figure's y is 0.
                var place = map.GetVisiblePoint(x, y);
                place.Z = -place.Y * camera.M22 / camera.M23;
                if (highSunDepthMap.IsHidden(Vector3.Transform(place, toSun), 0))
                    colors[i] = ShadowColor;
            }
        }
    }

    /// <summary>Returns whether there is a line at a pixel. Lines between two parts are drawn on the one behind.</summary>
    private bool IsEdge(int x, int y)
    {
        var (width, height, shapeIndex, depth) = (map.Width, map.Height, map.ShapeIndices[y * map.Width + x], map.Depths[y * map.Width + x]);
        foreach (var side in edgeOffsets)
        {
            var (right, down) = (x + side.Right, y + side.Down);
            if ((uint)right >= (uint)width || (uint)down >= (uint)height || map.Depths[down * width + right] - depth is not (> 0 and var nearer))
                continue;
            var other = map.ShapeIndices[down * width + right];
            if (other >= 0 && other != shapeIndex && (nearer > MinDepthGap || shapes[other].Paint != shapes[shapeIndex].Paint))
                return true;
        }
        return false;
    }

    /// <summary>
    /// Draws the outline into the empty pixels around the figure. Computes the
    /// distance to the figure along each row first, then combines nearby rows.
    /// </summary>
    private void DrawContour(Vector4[] colors)
    {
        var (width, reach) = (ContourWidth * oversampledDensity, (int)(ContourWidth * oversampledDensity) + 1);
        // Longer than needed, because whole vectors are read at the end of the last row, too.
        var horizontalDistances = new int[colors.Length + Vector<int>.Count];
        for (var row = 0; row < colors.Length; row += map.Width)
        {
            for (int x = 0, left = reach; x < map.Width; x++)
                horizontalDistances[row + x] = left = map.ShapeIndices[row + x] >= 0 ? 0 : Math.Min(left + 1, reach);
            for (int x = map.Width - 1, right = reach; x >= 0; x--)
                horizontalDistances[row + x] = Math.Min(horizontalDistances[row + x], right = map.ShapeIndices[row + x] >= 0 ? 0 : Math.Min(right + 1, reach));
        }
        // For each nearby row, the greatest horizontal distance from the figure at which a pixel belongs to the outline.
        var maxDistances = Enumerable.Range(-reach, reach * 2 + 1).Select(down => Math.Abs(down) > width ? -1 : (int)MathF.Sqrt(width * width - down * down)).ToArray();
        for (var y = 0; y < map.Height; y++)
        {
            var (first, last) = (Math.Max(y - reach, 0), Math.Min(y + reach, map.Height - 1));
            for (var x = 0; x < map.Width; x += Vector<int>.Count)
            {
                var isNear = Vector<int>.Zero;
                for (var row = first; row <= last; row++)
                    isNear |= Vector.LessThanOrEqual(new Vector<int>(horizontalDistances, row * map.Width + x), new Vector<int>(maxDistances[row - y + reach]));
                for (var i = 0; isNear != Vector<int>.Zero && i < Math.Min(Vector<int>.Count, map.Width - x); i++)
                {
                    if (isNear[i] != 0 && colors[y * map.Width + x + i].W == 0)
                        colors[y * map.Width + x + i] = new Vector4(ContourColor, 1);
                }
            }
        }
    }

    /// <summary>Reduces the pixels to the size of the picture and crops empty edges.</summary>
    private DrawnPicture Downsample(string name, Vector4[] colors)
    {
        var (width, height) = ((map.Width + Oversampling - 1) / Oversampling, (map.Height + Oversampling - 1) / Oversampling);
        var mixed = new Vector4[width * height];
        for (var y = 0; y < map.Height; y++)
        {
            var fineRow = colors.AsSpan(y * map.Width, map.Width);
            var row = mixed.AsSpan(y / Oversampling * width, width);
            for (var x = 0; x < fineRow.Length; x++)
                row[x / Oversampling] += fineRow[x] * (1f / (Oversampling * Oversampling));
        }
        var visiblePixels = Enumerable.Range(0, mixed.Length).Where(i => mixed[i].W > 0).ToList();
        var (left, top) = (visiblePixels.Min(i => i % width), visiblePixels[0] / width);
        var (right, bottom) = (visiblePixels.Max(i => i % width) + 1, visiblePixels[^1] / width + 1);
        var pixels = new byte[(right - left) * (bottom - top) * 4];
        for (int i = 0, row = top; row < bottom; row++)
        {
            for (var x = left; x < right; x++, i += 4)
            {
                var color = mixed[row * width + x];
                for (var channel = 0; channel < 3 && color.W > 0; channel++)
                    pixels[i + channel] = (byte)MathF.Round(Math.Clamp(color[channel] / color.W, 0, 1) * 255);
                pixels[i + 3] = (byte)MathF.Round(Math.Min(color.W, 1) * 255);
            }
        }
        var feet = map.GetPixelPosition(Vector3.Zero) / Oversampling;
        return new DrawnPicture(name, right - left, bottom - top, pixels)
        {
            Pivot = new Vector2((feet.X - left) / (right - left), (bottom - feet.Y) / (bottom - top)),
            PixelsPerUnit = settings.PixelsPerUnit * settings.Density,
        };
    }
}
