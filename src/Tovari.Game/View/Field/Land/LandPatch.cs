using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>An area of one colour, or a band along a curve. Drawn without a picture, so that it stays sharp when the camera is close.</summary>
public sealed class LandPatch : Renderer
{
    public LandOutline? Outline { get; set; }

    /// <summary>Width of the band, whose ends fade out; 0 to fill the outline instead.</summary>
    public float Width { get; set; }

    /// <summary>
    /// How far the patch extends beyond the outline, or beyond each side of the band. With different values, patches such as water and its shore can
    /// share an outline.
    /// </summary>
    public float Grow { get; set; }

    /// <summary>Width of the border around the patch in which the colour fades out.</summary>
    public float Soft { get; set; } = 0.3f;

    protected override void Fill(Quads to)
    {
        if (Outline == null)
            return;
        var isArea = Width == 0;
        var curve = Outline.GetPoints(isArea);
        var normals = GetNormals(curve, isArea);
        var half = Width / 2 + Grow;
        if (isArea)
        {
            AddArea(to, Shift(curve, normals, half));
            AddStrip(to, Shift(curve, normals, half), Shift(curve, normals, half + Soft), 0, true);
            return;
        }
        var (left, right) = (Shift(curve, normals, half), Shift(curve, normals, -half));
        AddStrip(to, left, right, 1, false);
        AddStrip(to, left, Shift(curve, normals, half + Soft), 0, false);
        AddStrip(to, right, Shift(curve, normals, -half - Soft), 0, false);
    }

    private static Vector2[] Shift(Vector2[] curve, Vector2[] normals, float distance)
        => [.. curve.Select((point, i) => point + normals[i] * distance)];

    /// <summary>Returns the normal at each point. For an area the normals point outwards, whatever the order of its points.</summary>
    private static Vector2[] GetNormals(Vector2[] curve, bool isClosed)
    {
        var last = curve.Length - 1;
        var side = isClosed && GetArea(curve) < 0 ? -1 : 1;
        return [.. curve.Select((_, i) =>
        {
            var previous = curve[i > 0 ? i - 1 : isClosed ? last : 0];
            var next = curve[i < last ? i + 1 : isClosed ? 0 : last];
            var direction = Vector2.Normalize(next - previous);
            return new Vector2(direction.Y, -direction.X) * side;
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
        var remainingPoints = rim.ToList();
        if (GetArea(rim) < 0)
            remainingPoints.Reverse();
        for (var (i, misses) = (0, 0); remainingPoints.Count > 2 && misses <= remainingPoints.Count; i++)
        {
            var (a, b, c) = (remainingPoints[i % remainingPoints.Count], remainingPoints[(i + 1) % remainingPoints.Count], remainingPoints[(i + 2) % remainingPoints.Count]);
            if (Cross(b - a, c - b) < 0 || remainingPoints.Exists(p => p != a && p != b && p != c && IsInside(p, a, b, c)))
            {
                misses++;
                continue;
            }
            to.AddTriangle(CreateVertex(a, 1), CreateVertex(b, 1), CreateVertex(c, 1));
            remainingPoints.RemoveAt((i + 1) % remainingPoints.Count);
            misses = 0;
        }
    }

    /// <summary>
    /// Fills the space between two curves. Towards the second one, the opacity changes by the factor <paramref name="secondAlpha"/>. Curves that
    /// aren't closed fade out at both ends.
    /// </summary>
    private void AddStrip(Quads to, Vector2[] first, Vector2[] second, float secondAlpha, bool isClosed)
    {
        for (var i = isClosed ? 0 : 1; i < first.Length; i++)
        {
            var previous = i > 0 ? i - 1 : first.Length - 1;
            var (startAlpha, endAlpha) = (isClosed || previous > 0 ? 1 : 0, isClosed || i < first.Length - 1 ? 1 : 0);
            var corners = to.Add(1);
            corners[3] = CreateVertex(second[previous], startAlpha * secondAlpha);
            corners[2] = CreateVertex(second[i], endAlpha * secondAlpha);
            corners[1] = CreateVertex(first[i], endAlpha);
            corners[0] = CreateVertex(first[previous], startAlpha);
        }
    }

    private Vertex CreateVertex(Vector2 position, float alpha) => new(new Vector3(position, 0), default, Color.WithAlpha(Color.A * alpha).ToRgba32());
}
