using System.Numerics;

namespace Tovari.Content;

/// <summary>How the tilted camera of the field sees places. They are cells: x runs to the upper right, y to the upper left, z up.</summary>
internal static class FieldView
{
    /// <summary>Half a cell's diamond, and the height of something as high as a cell is wide; 20 units are one of the world.</summary>
    private const float HalfWidth = 35.36f;
    private const float HalfHeight = 24.37f;
    private const float Rise = 36.23f;

    /// <summary>Half the axes of a circle on the ground whose radius is one cell.</summary>
    public static readonly Vector2 Circle = new Vector2(HalfWidth, HalfHeight) * MathF.Sqrt(2);

    /// <summary>A slope that falls away from the viewer faster than this shows its underside.</summary>
    public const float SteepestSeen = 2 * HalfHeight / Rise;

    public static Vector2 Project(Vector3 at) => new((at.X - at.Y) * HalfWidth, -(at.X + at.Y) * HalfHeight - at.Z * Rise);
}
