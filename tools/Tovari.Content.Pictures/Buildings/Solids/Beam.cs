using System.Numerics;

namespace Tovari.Content;

/// <summary>A post, or a beam between two points.</summary>
internal sealed class Beam(BuildingPart part, Vector3 from, Vector3 to, float thickness)
    : Solid(part, GetBaseCenter(from, to), Vector3.Abs(to - from) + new Vector3(thickness, thickness, 0))
{
    public override Paint Paint { get; } = part.GetPaint("paint", "timber");

    // Converts the thickness from cells to units of the drawing.
    public override void Draw(SolidSvgWriter pen) => pen.AddRod(Paint, thickness * 50, FieldProjection.Project(from), FieldProjection.Project(to));

    private static Vector3 GetBaseCenter(Vector3 from, Vector3 to) => ((from + to) / 2) with { Z = Math.Min(from.Z, to.Z) };
}
