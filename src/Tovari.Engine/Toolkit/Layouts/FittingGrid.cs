using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Arranges widgets within <see cref="AvailableSize"/>, in cells that are large enough for every widget. Uses the number of columns with which the
/// widgets are largest, and scales the whole grid down if they still don't fit.
/// </summary>
public class FittingGrid : Grid
{
    /// <summary>The size into which the whole grid must fit, in the units of its parent.</summary>
    public Vector2 AvailableSize { get; set; }

    /// <summary>Minimum empty space on each side of a widget.</summary>
    public Vector2 Padding { get; set; }

    protected override void Place(List<Transform> children)
    {
        if (children.Count == 0)
            return;
        var cell = children.Select(static child => child.SceneObject.GetComponent<Widget>()!.Size).Aggregate(Vector2.Max) + Padding * 2;
        (CellWidth, CellHeight) = (cell.X, cell.Y);
        Columns = Enumerable.Range(1, children.Count).MaxBy(GetScale);
        base.Place(children);
        Transform.LocalScale = new Vector3(GetScale(Columns));

        float GetScale(int columns)
        {
            var share = AvailableSize / (cell * new Vector2(columns, (children.Count - 1) / columns + 1));
            return Math.Min(Math.Min(share.X, share.Y), 1);
        }
    }
}
