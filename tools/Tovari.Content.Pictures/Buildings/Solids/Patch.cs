using System.Numerics;

namespace Tovari.Content;

/// <summary>A flat patch of ground without an outline, such as earth.</summary>
internal sealed class Patch(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    private const int EdgePointCount = 48;

    public override Paint Paint { get; } = part.GetPaint("paint", "earth");

    /// <summary>A single point, because flat ground casts no shadow.</summary>
    public override IEnumerable<Vector3> ShadowCorners => [BaseCenter];

    public override void Draw(SolidSvgWriter pen)
    {
        pen.AddArea(Paint.Shade.Hex, GetOutline(1));
        pen.AddOverlay(Paint.Hex, 1, GetOutline(0.96f).Select(FieldProjection.Project).Select(static p => p + new Vector2(0, 1.2f)).ToArray());
    }

    /// <summary>Returns a rectangle with round corners and a slightly irregular edge.</summary>
    private IEnumerable<Vector3> GetOutline(float scale)
    {
        for (var i = 0; i < EdgePointCount; i++)
        {
            var angle = i * MathF.Tau / EdgePointCount;
            var (cos, sin) = (MathF.Cos(angle), MathF.Sin(angle));
            var radius = scale * (0.97f + 0.03f * MathF.Sin(angle * 7 + Size.X)) / MathF.Pow(MathF.Pow(Math.Abs(cos), 5) + MathF.Pow(Math.Abs(sin), 5), 0.2f);
            yield return BaseCenter + new Vector3(cos * Size.X, sin * Size.Y, 0) * radius / 2;
        }
    }
}
