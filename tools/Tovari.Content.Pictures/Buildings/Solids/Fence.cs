/*
 * Draws two rails and then the posts over them, placing both by their fraction of the way between
 * the end points, so a fence can also climb.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>Posts and rails between two points.</summary>
internal sealed class Fence(BuildingPart part, Vector3 from, Vector3 to, float height)
    : Solid(part, (from + to) / 2, Vector3.Abs(to - from) + new Vector3(0.06f, 0.06f, height))
{
    public override Paint Paint { get; } = part.GetPaint("paint", "timber");

    public override void Draw(SolidSvgWriter pen)
    {
        // Counts the gaps, not the posts: a length of 2 with the default gap gives 4 gaps and 5
        // posts.
        var count = Math.Max(1, (int)MathF.Round(Vector3.Distance(from, to) / Part.Read("gap", 0.5f)));
        foreach (var up in new[] { 0.45f, 0.82f })
            pen.AddRod(Paint, 2, Project(0, up), Project(1, up));
        // Posts are drawn from the far end to the near one.
        var isStartNearer = from.X + from.Y < to.X + to.Y;
        for (var i = 0; i <= count; i++)
        {
            // Step 0 is the end with the larger x + y, which is farther from the viewer.
            var at = (isStartNearer ? count - i : i) / (float)count;
            pen.AddRod(Paint, 3, Project(at, 0), Project(at, 1));
        }

        Vector2 Project(float at, float up) => FieldProjection.Project(Vector3.Lerp(from, to, at) + new Vector3(0, 0, height * up));
    }
}
