using System.Numerics;

namespace Tovari.Content;

/// <summary>Projects positions in cells like the tilted camera of the battlefield: x points to the upper right, y to the upper left, z up.</summary>
internal static class FieldProjection
{
    /// <summary>
    /// Half the width and half the height of a cell on the screen, and the height of a cube as large as a cell. In units of the drawing:
    /// before the projection, a cell is 50 units long. The camera looks down at an angle of 43.57 degrees.
    /// </summary>
    private const float HalfCellWidth = 35.36f;
    private const float HalfCellHeight = 24.37f;
    private const float CubeHeight = 36.23f;

    /// <summary>The semi-axes of the ellipse that a circle on the ground with a radius of one cell becomes.</summary>
    public static readonly Vector2 CellCircleSemiAxes = new Vector2(HalfCellWidth, HalfCellHeight) * MathF.Sqrt(2);

    /// <summary>The far slope of a roof is visible from above if it is less steep than this: height divided by length.</summary>
    public const float MaxVisibleSlope = 2 * HalfCellHeight / CubeHeight;

    public static Vector2 Project(Vector3 at) => new((at.X - at.Y) * HalfCellWidth, -(at.X + at.Y) * HalfCellHeight - at.Z * CubeHeight);
}
