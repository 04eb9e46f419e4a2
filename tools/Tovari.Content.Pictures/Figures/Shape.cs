using System.Numerics;

namespace Tovari.Content;

/// <summary>A thing that can tell how far any point lies from it. Lengthy ones stand on 0,0,0 and rise along y.</summary>
/// <param name="length">Along y; all of it lies within <paramref name="reach"/> of this line.</param>
internal sealed class Shape(float reach, float length, Func<Vector3, float> distance)
{
    private const float Step = 0.004f;

    private static readonly Vector3[] Corners = [new(1, -1, -1), new(-1, -1, 1), new(-1, 1, -1), new(1, 1, 1)];

    public float Reach => reach;

    public float Length => length;

    /// <summary>From its own places to those of the figure.</summary>
    public required Matrix4x4 Place { get; init; }

    public required ToyPaint Paint { get; init; }

    public List<Mark> Marks { get; init; } = [];

    public static Func<Vector3, float> Ball(Vector3 radius) => at =>
    {
        var (near, far) = ((at / radius).Length(), (at / (radius * radius)).Length());
        return far < 1e-6f ? -radius.X : near * (near - 1) / far;
    };

    public static Func<Vector3, float> Tube(float low, float high, float length)
    {
        var slope = Math.Clamp((low - high) / length, -0.99f, 0.99f);
        var side = MathF.Sqrt(1 - slope * slope);
        return at =>
        {
            var (aside, up) = (MathF.Sqrt(at.X * at.X + at.Z * at.Z), at.Y);
            var along = side * up - slope * aside;
            if (along < 0)
                return MathF.Sqrt(aside * aside + up * up) - low;
            return along > side * length ? MathF.Sqrt(aside * aside + (up - length) * (up - length)) - high : side * aside + slope * up - low;
        };
    }

    public static Func<Vector3, float> Drum(float low, float high, float length)
    {
        var wall = Vector2.Normalize(new Vector2(length, low - high));
        return at =>
        {
            var beside = new Vector2(MathF.Sqrt(at.X * at.X + at.Z * at.Z) - low, at.Y);
            return MathF.Max(Vector2.Dot(beside, wall), MathF.Max(-at.Y, at.Y - length));
        };
    }

    public static Func<Vector3, float> Box(Vector3 half, float round) => at => Outside(Vector3.Abs(at) - half + new Vector3(round)) - round;

    /// <summary>A hoop or a part of one, upright, with the middle of what is left on top.</summary>
    public static Func<Vector3, float> Ring(float radius, float thickness, float span)
    {
        var (sin, cos) = MathF.SinCos(span / 360 * MathF.PI);
        return at =>
        {
            var x = MathF.Abs(at.X);
            var reach = cos * x > sin * at.Y ? x * sin + at.Y * cos : MathF.Sqrt(x * x + at.Y * at.Y);
            return MathF.Sqrt(MathF.Max(at.LengthSquared() + radius * radius - 2 * radius * reach, 0)) - thickness;
        };
    }

    /// <summary>Cut out of a board.</summary>
    public static Func<Vector3, float> Plate(Vector2[] corners, float half)
        => at => MathF.Max(GetDistance(corners, new Vector2(at.X, at.Y)), MathF.Abs(at.Z) - half);

    public float GetDistance(Vector3 at) => distance(at);

    /// <summary>Where the distance grows: felt from the corners of a small tetrahedron.</summary>
    public Vector3 GetNormal(Vector3 at)
    {
        var normal = Vector3.Zero;
        foreach (var corner in Corners)
            normal += corner * distance(at + corner * Step);
        return Vector3.Normalize(normal);
    }

    private static float Outside(Vector3 beyond)
        => Vector3.Max(beyond, Vector3.Zero).Length() + MathF.Min(MathF.Max(beyond.X, MathF.Max(beyond.Y, beyond.Z)), 0);

    private static float GetDistance(Vector2[] corners, Vector2 at)
    {
        var (nearest, isInside) = (float.MaxValue, false);
        for (int i = 0, j = corners.Length - 1; i < corners.Length; j = i++)
        {
            var (from, to) = (corners[i], corners[j]);
            var (edge, way) = (to - from, at - from);
            var beside = way - edge * Math.Clamp(Vector2.Dot(way, edge) / edge.LengthSquared(), 0, 1);
            nearest = MathF.Min(nearest, beside.LengthSquared());
            if (from.Y > at.Y != to.Y > at.Y && at.X < from.X + edge.X * (at.Y - from.Y) / edge.Y)
                isInside = !isInside;
        }
        return isInside ? -MathF.Sqrt(nearest) : MathF.Sqrt(nearest);
    }
}

/// <summary>A spot painted on a shape, where one who stands in its middle sees it.</summary>
/// <param name="Toward">The middle of the spot.</param>
/// <param name="Size">To its edge, for a shape of radius 1.</param>
internal readonly record struct Mark(Vector3 Toward, Vector2 Size, ToyPaint Paint)
{
    public bool Covers(Vector3 at)
    {
        at = Vector3.Normalize(at);
        if (Vector3.Dot(at, Toward) <= 0)
            return false;
        var aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, Toward));
        var (x, y) = (Vector3.Dot(at, aside) / Size.X, Vector3.Dot(at, Vector3.Cross(Toward, aside)) / Size.Y);
        return x * x + y * y < 1;
    }
}
