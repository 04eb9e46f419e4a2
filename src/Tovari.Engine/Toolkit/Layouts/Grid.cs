using System.Numerics;

namespace Tovari.Engine;

/// <summary>Children in cells of one size, from the top left, row by row.</summary>
public class Grid : Layout
{
    public float CellWidth { get; set; } = 100;

    public float CellHeight { get; set; } = 100;

    /// <summary>Cells in a row; 0 puts all into one row.</summary>
    public int Columns { get; set; }

    /// <summary>When set, children go down column by column with so many cells in each.</summary>
    public int Rows { get; set; }

    /// <summary>Lets a last line with cells to spare follow <see cref="Layout.Pivot"/> by itself, such as to the middle.</summary>
    public bool PivotsLastLine { get; set; }

    /// <summary>Replaces the order of the tree; equal children keep theirs.</summary>
    public Comparison<Transform>? Comparison { get; set; }

    protected override void Sort(List<Transform> children)
    {
        if (Comparison != null)
            SortStably(children, Comparison);
    }

    protected static void SortStably(List<Transform> children, Comparison<Transform> comparison)
    {
        var sorted = children.OrderBy(static c => c, Comparer<Transform>.Create(comparison)).ToArray();
        children.Clear();
        children.AddRange(sorted);
    }

    /// <summary>The object's place is the middle of the first cell, or as <see cref="Layout.Pivot"/> tells of the middle of another.</summary>
    protected override void Place(List<Transform> children)
    {
        var lineLength = Rows > 0 ? Rows : Columns > 0 ? Columns : int.MaxValue;
        var (along, across) = (Math.Min(children.Count, lineLength) - 1, (children.Count - 1) / lineLength);
        var last = Rows > 0 ? new Vector2(across, along) : new Vector2(along, across);
        var cell = new Vector2(CellWidth, -CellHeight);
        var fraction = Pivot.ToFraction();
        var pivot = cell * new Vector2(fraction.X, 1 - fraction.Y);
        var origin = last * pivot;
        var spare = PivotsLastLine ? (across + 1) * (along + 1) - children.Count : 0;
        var shift = (Rows > 0 ? Vector2.UnitY : Vector2.UnitX) * spare * pivot;
        for (var i = 0; i < children.Count; i++)
        {
            var (step, line) = (i % lineLength, i / lineLength);
            Move(children[i], (Rows > 0 ? new Vector2(line, step) : new Vector2(step, line)) * cell - origin + (line == across ? shift : Vector2.Zero));
        }
    }
}
