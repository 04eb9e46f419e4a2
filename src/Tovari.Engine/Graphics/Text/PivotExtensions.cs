using System.Numerics;

namespace Tovari.Engine;

public static class PivotExtensions
{
    /// <summary>Returns the position in the box: 0,0 is the bottom left corner, 1,1 the top right one.</summary>
    public static Vector2 ToFraction(this Pivot pivot) => new((int)pivot % 3 * 0.5f, 1 - (int)pivot / 3 * 0.5f);
}
