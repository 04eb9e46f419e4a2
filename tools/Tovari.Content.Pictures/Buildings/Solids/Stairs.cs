/*
 * Draws stairs as a row of blocks that all stand on the base and get lower towards the viewer.
 * Draw computes the blocks from the highest to the lowest, and DrawStep paints the two visible
 * sides and the top of each, so that nearer blocks cover the hidden parts of those behind.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>Steps that go down to the lower left or right.</summary>
internal sealed class Stairs(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    private const float StepHeight = 0.16f;

    /// <summary>
    /// A missing attribute means left; any value other than "left" means right.
    /// </summary>
    private readonly bool descendsToLeft = (part.GetAttribute("side") ?? WallPlane.Left) == WallPlane.Left;

    public override Paint Paint { get; } = part.GetPaint("paint", "stone");

    public override void Draw(SolidSvgWriter pen)
    {
        // A height of 0.8 gives 5 steps. With 5 steps, the first block drawn covers 0.8 to 1 of
        // the depth at full height, the last 0 to 0.2 at a fifth of it.
        var count = Math.Max(2, (int)MathF.Round(Size.Z / StepHeight));
        for (var step = count; step > 0; step--)
        {
            var (far, near) = ((float)step / count, (step - 1f) / count);
            var max = Max with { Z = BaseCenter.Z + Size.Z * far };
            DrawStep(pen, descendsToLeft ? Min with { X = Min.X + Size.X * near } : Min with { Y = Min.Y + Size.Y * near },
                descendsToLeft ? max with { X = Min.X + Size.X * far } : max with { Y = Min.Y + Size.Y * far });
        }
    }

    private void DrawStep(SolidSvgWriter pen, Vector3 min, Vector3 max)
    {
        var (left, middle, right) = (new Vector3(min.X, max.Y, max.Z), min with { Z = max.Z }, new Vector3(max.X, min.Y, max.Z));
        pen.AddArea(Paint.Hex, [left with { Z = min.Z }, min, middle, left]);
        pen.AddArea(Paint.Shade.Hex, [min, right with { Z = min.Z }, right, middle]);
        pen.AddArea(Paint.Light.Hex, [left, middle, right, max]);
        pen.AddLine(Paint.Line.Hex, 0.9f, 0.6f, descendsToLeft ? [left, middle] : [middle, right]);
    }
}
