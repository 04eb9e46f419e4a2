using System.Numerics;

namespace Tovari.Engine;

/// <summary>Arranges children in cells of equal size from the top left: row by row, or column by column if <see cref="Rows"/> is set.</summary>
public class Grid : Layout
{
    public float CellWidth { get; set; } = 100;

    public float CellHeight { get; set; } = 100;

    /// <summary>Cells per row; 0 for a single row. Ignored if <see cref="Rows"/> is set.</summary>
    public int Columns { get; set; }

    /// <summary>Cells per column; 0 to arrange the children row by row.</summary>
    public int Rows { get; set; }

    /// <summary>
    /// Whether an incomplete last row or column is aligned on its own, for example centred if <see cref="Layout.Pivot"/> is the centre.
    /// </summary>
    public bool PivotsLastLine { get; set; }

    /// <summary>Sorts the children; equal ones keep the order of the hierarchy. Null for the default order of this kind of grid.</summary>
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

    /// <summary>
    /// <see cref="Layout.Pivot"/> refers to the rectangle between the middles of the outer cells: top left puts the middle of the first cell
    /// at the object's position.
    /// </summary>
    protected override void Place(List<Transform> children)
    {
        // A line is a row, or a column if Rows is set. A step is the position of a cell in its line.
        var lineLength = Rows > 0 ? Rows : Columns > 0 ? Columns : int.MaxValue;
        var (lastStep, lastLine) = (Math.Min(children.Count, lineLength) - 1, (children.Count - 1) / lineLength);
        var lastCell = Rows > 0 ? new Vector2(lastLine, lastStep) : new Vector2(lastStep, lastLine);
        var cell = new Vector2(CellWidth, -CellHeight);
        var fraction = Pivot.ToFraction();
        var pivotOffsetPerCell = cell * new Vector2(fraction.X, 1 - fraction.Y);
        var origin = lastCell * pivotOffsetPerCell;
        var emptyCells = PivotsLastLine ? (lastLine + 1) * (lastStep + 1) - children.Count : 0;
        var shift = (Rows > 0 ? Vector2.UnitY : Vector2.UnitX) * emptyCells * pivotOffsetPerCell;
        for (var i = 0; i < children.Count; i++)
        {
            var (step, line) = (i % lineLength, i / lineLength);
            Move(children[i], (Rows > 0 ? new Vector2(line, step) : new Vector2(step, line)) * cell - origin + (line == lastLine ? shift : Vector2.Zero));
        }
    }
}
