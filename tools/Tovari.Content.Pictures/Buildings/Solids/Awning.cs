using System.Numerics;

namespace Tovari.Content;

/// <summary>A striped cloth that slopes down from a wall.</summary>
internal sealed class Awning(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    private const float FringeHeight = 0.14f;

    private readonly bool isOnLeftWall = (part.GetAttribute("side") ?? WallPlane.Left) == WallPlane.Left;

    public override Paint Paint { get; } = part.GetPaint("paint", "vermilion");

    public override void Draw(SolidSvgWriter pen)
    {
        var second = Part.GetPaint("stripe", "paper");
        var width = isOnLeftWall ? Size.Y : Size.X;
        // An odd number, so that the first and the last stripe have the same colour.
        var count = Math.Max(3, (int)MathF.Round(width / 0.3f)) | 1;
        for (var i = 0; i < count; i++)
        {
            var paint = i % 2 == 0 ? Paint : second;
            paint = isOnLeftWall ? paint : paint.Shade;
            var (from, to) = ((float)i / count, (i + 1f) / count);
            pen.AddArea(paint.Shade.Hex, [GetPoint(from, 1, 0), GetPoint(to, 1, 0), GetPoint(to, 1, -FringeHeight), GetPoint((from + to) / 2, 1, -FringeHeight * 1.5f), GetPoint(from, 1, -FringeHeight)]);
            pen.AddArea(pen.DefineVerticalGradient(paint.Light, paint), [GetPoint(from, 0, 0), GetPoint(to, 0, 0), GetPoint(to, 1, 0), GetPoint(from, 1, 0)]);
        }
    }

    /// <param name="across">From the left end of the cloth (0) to the right end (1).</param>
    /// <param name="down">From the wall (0) to the fringe (1).</param>
    /// <param name="lift">The height above the cloth, in cells; negative for the fringe, which hangs down.</param>
    private Vector3 GetPoint(float across, float down, float lift)
    {
        var up = Size.Z * (1 - down) + lift;
        return isOnLeftWall
            ? new Vector3(Max.X - Size.X * down, Max.Y - Size.Y * across, BaseCenter.Z + up)
            : new Vector3(Min.X + Size.X * across, Max.Y - Size.Y * down, BaseCenter.Z + up);
    }
}
