using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// An area of one colour in the land around the field, or a band along a curve. Drawn without a picture, so that it stays sharp when the
/// camera is close.
/// </summary>
public sealed class LandPatch : Renderer
{
    public LandOutline? Outline { get; set; }

    /// <summary>Width of the band, whose ends fade out; 0 to fill the outline instead.</summary>
    public float Width { get; set; }

    /// <summary>How far the edge lies outside the outline. With different values, patches such as water and its shore can share an outline.</summary>
    public float Grow { get; set; }

    /// <summary>Width of the border around the patch in which the colour fades out.</summary>
    public float Soft { get; set; } = 0.3f;

    protected override void Fill(Quads to)
    {
        if (Outline == null)
            return;
        var isArea = Width == 0;
        var line = Outline.GetPoints(isArea);
        var normals = GetNormals(line, isArea);
        var half = Width / 2 + Grow;
        if (isArea)
        {
            AddArea(to, Shift(line, normals, half));
            AddStrip(to, Shift(line, normals, half), Shift(line, normals, half + Soft), 0, true);
            return;
        }
        var (left, right) = (Shift(line, normals, half), Shift(line, normals, -half));
        AddStrip(to, left, right, 1, false);
        AddStrip(to, left, Shift(line, normals, half + Soft), 0, false);
        AddStrip(to, right, Shift(line, normals, -half - Soft), 0, false);
    }

    private static Vector2[] Shift(Vector2[] line, Vector2[] normals, float distance)
        => [.. line.Select((point, i) => point + normals[i] * distance)];

    /// <summary>Returns the normal at each point. For an area the normals point outwards, whatever the order of its points.</summary>
    private static Vector2[] GetNormals(Vector2[] line, bool isClosed)
    {
        var last = line.Length - 1;
        var side = isClosed && GetArea(line) < 0 ? -1 : 1;
        return [.. line.Select((_, i) =>
        {
            var before = line[i > 0 ? i - 1 : isClosed ? last : 0];
            var after = line[i < last ? i + 1 : isClosed ? 0 : last];
            var way = Vector2.Normalize(after - before);
            return new Vector2(way.Y, -way.X) * side;
        })];
    }

    /// <summary>Returns the signed area, which is positive for counterclockwise points.</summary>
    private static float GetArea(Vector2[] rim)
    {
        var sum = 0f;
        for (var i = 0; i < rim.Length; i++)
            sum += Cross(rim[i], rim[(i + 1) % rim.Length]);
        return sum / 2;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    private static bool IsInside(Vector2 p, Vector2 a, Vector2 b, Vector2 c)
        => Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 && Cross(a - c, p - c) >= 0;

    /// <summary>Triangulates the area by ear clipping.</summary>
    private void AddArea(Quads to, Vector2[] rim)
    {
        var left = rim.ToList();
        if (GetArea(rim) < 0)
            left.Reverse();
        for (var (i, misses) = (0, 0); left.Count > 2 && misses <= left.Count; i++)
        {
            var (a, b, c) = (left[i % left.Count], left[(i + 1) % left.Count], left[(i + 2) % left.Count]);
            if (Cross(b - a, c - b) < 0 || left.Exists(p => p != a && p != b && p != c && IsInside(p, a, b, c)))
            {
                misses++;
                continue;
            }
            to.AddTriangle(Corner(a, 1), Corner(b, 1), Corner(c, 1));
            left.RemoveAt((i + 1) % left.Count);
            misses = 0;
        }
    }

    /// <summary>Fills the space between two curves. The first one has full opacity, the second one <paramref name="secondAlpha"/>.</summary>
    private void AddStrip(Quads to, Vector2[] first, Vector2[] second, float secondAlpha, bool isClosed)
    {
        for (var i = isClosed ? 0 : 1; i < first.Length; i++)
        {
            var before = i > 0 ? i - 1 : first.Length - 1;
            var (from, until) = (isClosed || before > 0 ? 1 : 0, isClosed || i < first.Length - 1 ? 1 : 0);
            var corners = to.Add(1);
            corners[3] = Corner(second[before], from * secondAlpha);
            corners[2] = Corner(second[i], until * secondAlpha);
            corners[1] = Corner(first[i], until);
            corners[0] = Corner(first[before], from);
        }
    }

    private Vertex Corner(Vector2 place, float alpha) => new(new Vector3(place, 0), default, Color.WithAlpha(Color.A * alpha).ToRgba32());
}
