using System.Numerics;

namespace Tovari.Engine;

/// <summary>One of nine places in a box, row by row from the top; templates store the numbers.</summary>
public enum Pivot
{
    TopLeft = 0,
    Top = 1,
    TopRight = 2,
    Left = 3,
    Center = 4,
    Right = 5,
    BottomLeft = 6,
    Bottom = 7,
    BottomRight = 8,
}

public static class PivotExtensions
{
    /// <summary>0,0 is the box's bottom left corner, 1,1 the top right one.</summary>
    public static Vector2 ToFraction(this Pivot pivot) => new((int)pivot % 3 * 0.5f, 1 - (int)pivot / 3 * 0.5f);
}
