using System.Numerics;

namespace Tovari.Content;

/// <summary>A plane to draw on, such as a wall, projected to the screen. Right and Up were one cell long before the projection.</summary>
internal readonly record struct WallPlane(Vector2 Origin, Vector2 Right, Vector2 Up, bool IsLit)
{
    public const string Left = "left";
    public const string Front = "front";
    public const string Top = "top";

    /// <param name="min">The corner of the solid with the lowest coordinates.</param>
    /// <param name="max">The corner of the solid with the highest coordinates.</param>
    /// <param name="side">"left", "front" (of a round solid) or "top"; otherwise the wall to the lower right.</param>
    public static WallPlane Create(string side, Vector3 min, Vector3 max)
    {
        var middle = (min + max) / 2;
        return side switch
        {
            Left => Project(new(min.X, middle.Y, min.Z), -Vector3.UnitY, Vector3.UnitZ, true),
            // The point of the round base that is nearest to the viewer: 0.3536 is half of √½.
            Front => Project(middle with { Z = min.Z } - new Vector3(max.X - min.X, max.Y - min.Y, 0) * 0.3536f, new Vector3(0.7071f, -0.7071f, 0), Vector3.UnitZ, true),
            Top => Project(middle with { Z = max.Z }, Vector3.UnitX, Vector3.UnitY, true),
            _ => Project(new(middle.X, min.Y, min.Z), Vector3.UnitX, Vector3.UnitZ, false),
        };
    }

    public Vector2 GetPoint(float right, float up) => Origin + Right * right + Up * up;

    public Vector2[] GetRectangle(float left, float bottom, float width, float height)
        => [GetPoint(left, bottom), GetPoint(left + width, bottom), GetPoint(left + width, bottom + height), GetPoint(left, bottom + height)];

    public WallPlane MoveTo(Vector2 place) => this with { Origin = GetPoint(place.X, place.Y) };

    /// <summary>Returns the tone of a paint on this wall, which may be in the shade.</summary>
    public Paint GetTone(Paint paint) => IsLit ? paint : paint.Shade;

    private static WallPlane Project(Vector3 origin, Vector3 right, Vector3 up, bool isLit)
        => new(FieldProjection.Project(origin), FieldProjection.Project(right), FieldProjection.Project(up), isLit);
}
