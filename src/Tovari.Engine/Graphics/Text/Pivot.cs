namespace Tovari.Engine;

/// <summary>One of nine positions in a box, row by row from the top. <see cref="PivotExtensions.ToFraction"/> depends on the numbers.</summary>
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
