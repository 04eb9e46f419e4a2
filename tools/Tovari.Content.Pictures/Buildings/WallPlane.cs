using System.Numerics;

namespace Tovari.Content;

/// <summary>A plane that things are drawn on, such as a wall. Its zero is the middle of the wall's foot; right and up are one cell each.</summary>
internal readonly record struct WallPlane(Vector2 Zero, Vector2 Right, Vector2 Up, bool IsLit)
{
    public const string Left = "left";
    public const string Front = "front";
    public const string Top = "top";

    /// <param name="min">The room that the solid takes, to</param>
    /// <param name="max">there.</param>
    /// <param name="side">The wall to the lower left or right, the middle between both of a round thing, or what lies on top.</param>
    public static WallPlane Of(string side, Vector3 min, Vector3 max)
    {
        var middle = (min + max) / 2;
        return side switch
        {
            Left => Span(new(min.X, middle.Y, min.Z), -Vector3.UnitY, Vector3.UnitZ, true),
            Front => Span(middle with { Z = min.Z } - new Vector3(max.X - min.X, max.Y - min.Y, 0) * 0.3536f, new Vector3(0.7071f, -0.7071f, 0), Vector3.UnitZ, true),
            Top => Span(middle with { Z = max.Z }, Vector3.UnitX, Vector3.UnitY, true),
            _ => Span(new(middle.X, min.Y, min.Z), Vector3.UnitX, Vector3.UnitZ, false),
        };
    }

    public Vector2 At(float right, float up) => Zero + Right * right + Up * up;

    public Vector2[] Rectangle(float left, float bottom, float width, float height)
        => [At(left, bottom), At(left + width, bottom), At(left + width, bottom + height), At(left, bottom + height)];

    public WallPlane MoveTo(Vector2 place) => this with { Zero = At(place.X, place.Y) };

    /// <summary>How a paint looks on this wall.</summary>
    public Paint Tone(Paint paint) => IsLit ? paint : paint.Shade;

    private static WallPlane Span(Vector3 zero, Vector3 right, Vector3 up, bool isLit)
        => new(FieldView.Project(zero), FieldView.Project(right), FieldView.Project(up), isLit);
}
