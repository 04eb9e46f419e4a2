using System.Numerics;

namespace Tovari.Engine;

/// <summary>A sprite that grows round its middle, as cool-downs do.</summary>
public static partial class SpriteShapes
{
    /// <summary>From the middle of the top clockwise, with the share of the turn at which a ray from the middle meets them.</summary>
    private static readonly (float Turn, Vector2 Point)[] Rim =
    [
        (0, new(0.5f, 1)), (0.125f, new(1, 1)), (0.375f, new(1, 0)), (0.625f, new(0, 0)), (0.875f, new(0, 1)), (1, new(0.5f, 1)),
    ];

    private static void AddSector(Quads to, in SpriteArea area, float amount, bool clockwise)
    {
        for (var i = 0; i < Rim.Length - 1 && Rim[i].Turn < amount; i++)
        {
            var end = Rim[i + 1].Turn <= amount ? Rim[i + 1].Point : PointOnRim(amount);
            to.AddTriangle(Corner(area, new Vector2(0.5f), clockwise), Corner(area, Rim[i].Point, clockwise), Corner(area, end, clockwise));
        }
    }

    private static Vector2 PointOnRim(float turn)
    {
        var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
        return new Vector2(0.5f) + new Vector2(sin, cos) / (2 * Math.Max(MathF.Abs(sin), MathF.Abs(cos)));
    }

    private static Vertex Corner(in SpriteArea area, Vector2 at, bool clockwise)
    {
        if (!clockwise)
            at.X = 1 - at.X;
        var (topLeft, bottomRight) = (area.Sprite.UvTopLeft, area.Sprite.UvBottomRight);
        var uv = new Vector2(topLeft.X + (bottomRight.X - topLeft.X) * at.X, bottomRight.Y + (topLeft.Y - bottomRight.Y) * at.Y);
        return new Vertex(new Vector3(area.Min + (area.Max - area.Min) * at, 0), uv, area.Rgba);
    }
}
