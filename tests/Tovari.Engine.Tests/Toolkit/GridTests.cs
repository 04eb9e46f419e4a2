/*
 * Checks where grids, sorted grids and tables place their children. The tests add children below
 * the panel of ToolkitScene, call Reposition and compare the local positions, which GetPositions
 * writes as one string. Y grows upwards, so later rows have negative values. Most tests need no
 * frame, since Reposition has to take effect at once; only anchored frames and gradual movement
 * are checked after stepping the world.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class GridTests : ToolkitScene
{
    /// <summary>
    /// Supplies the two sort keys of a row. Children without such a component, like "z" below, come
    /// last in both directions.
    /// </summary>
    private sealed class ListedRow : Component, ISortedGridItem
    {
        public int Index { get; set; }

        public int SubIndex { get; set; }
    }

    [Fact]
    public void Reposition_lays_out_a_refilled_grid_immediately()
    {
        var grid = Add<Grid>(Panel);
        (grid.Columns, grid.CellWidth, grid.CellHeight) = (2, 10, 20);
        foreach (var name in "abc")
            Add<Widget>(grid, name.ToString());
        grid.Reposition();
        Assert.Equal("a 0,0; b 10,0; c 0,-20", GetPositions(grid));

        Scene.Destroy(grid.Transform.Children[0].SceneObject);
        // The destroyed "a" has already left the children, so index 0 is now "b". Being inactive,
        // "b" keeps its old place at 10,0 while "c" and "d" take the first two cells.
        grid.Transform.Children[0].SceneObject.SetActive(false);
        Add<Widget>(grid, "d");
        grid.Reposition();
        Assert.Equal("b 10,0; c 0,0; d 10,0", GetPositions(grid));

        // The inactive "b" now takes a cell again. With no column count and two rows, the cells
        // are filled downwards: "b" and "c" form the first column and "d" starts the second.
        grid.SkipsInactive = false;
        (grid.Columns, grid.Rows) = (0, 2);
        grid.Reposition();
        Assert.Equal("b 0,0; c 0,-20; d 10,0", GetPositions(grid));
    }

    /// <summary>
    /// Three children in two columns span 10 by 20 units, measured between cell positions and not
    /// between outer edges. Center thus shifts them by -5,10 and BottomRight by -10,20.
    /// </summary>
    [Theory]
    [InlineData(Pivot.TopLeft, "0,0; 10,0; 0,-20")]
    [InlineData(Pivot.Center, "-5,10; 5,10; -5,-10")]
    [InlineData(Pivot.BottomRight, "-10,20; 0,20; -10,0")]
    public void The_pivot_of_a_grid_lies_at_its_position(Pivot pivot, string places)
    {
        var grid = Add<Grid>(Panel);
        (grid.Columns, grid.CellWidth, grid.CellHeight, grid.Pivot) = (2, 10, 20, pivot);
        for (var i = 0; i < 3; i++)
            Add<Widget>(grid, "");
        grid.Reposition();
        Assert.Equal(places, GetPositions(grid).Replace(" ", "").Replace(";", "; "));
    }

    /// <summary>
    /// Five children leave two in the last line. With three columns, the full row lies at x = -10,
    /// 0, 10 and the last one at -5 and 5. With three rows, the full column lies at y = 20, 0, -20
    /// and the last one at 10 and -10.
    /// </summary>
    [Theory]
    [InlineData(3, 0, "-10,10; 0,10; 10,10; -5,-10; 5,-10")]
    [InlineData(0, 3, "-5,20; -5,0; -5,-20; 5,10; 5,-10")]
    public void PivotsLastLine_centres_an_incomplete_last_row_or_column(int columns, int rows, string places)
    {
        var grid = Add<Grid>(Panel);
        (grid.Columns, grid.Rows, grid.CellWidth, grid.CellHeight) = (columns, rows, 10, 20);
        (grid.Pivot, grid.PivotsLastLine) = (Pivot.Center, true);
        for (var i = 0; i < 5; i++)
            Add<Widget>(grid, "");
        grid.Reposition();
        Assert.Equal(places, GetPositions(grid).Replace(" ", "").Replace(";", "; "));
    }

    [Fact]
    public void SortedGrid_sorts_by_index_and_keeps_the_order_of_equal_rows()
    {
        var grid = Add<SortedGrid>(Panel);
        grid.CellWidth = 1;
        // The rows are added out of order, and "b", "c" and "d" have equal keys to show that ties
        // keep this order.
        foreach (var (name, index, subIndex) in new[] { ("e", 5, 0), ("b", 1, 1), ("a", 1, 0), ("c", 1, 1), ("d", 1, 1) })
        {
            var row = Add<ListedRow>(grid, name);
            (row.Index, row.SubIndex) = (index, subIndex);
        }
        Add<Widget>(grid, "z");

        string GetOrder() => string.Concat(grid.GetChildren().Select(c => c.Name));
        Assert.Equal("abcdez", GetOrder());
        grid.Descending = true;
        // Descending reverses the keys but not the ties: "b", "c", "d" stay in this order, now
        // ahead of "a" with its lower SubIndex.
        Assert.Equal("ebcdaz", GetOrder());
        grid.Comparison = (a, b) => -string.CompareOrdinal(a.Name, b.Name);
        // Descending is still set, but it doesn't reverse a custom comparison, which also covers
        // "z".
        Assert.Equal("zedcba", GetOrder());
        grid.Comparison = (_, _) => 0;
        // If all are equal, the order in which they were added returns, so the earlier sorting
        // left no trace.
        Assert.Equal("ebacdz", GetOrder());
    }

    [Fact]
    public void A_table_sizes_its_cells_by_their_contents()
    {
        var table = Add<TableLayout>(Panel);
        (table.Columns, table.Padding) = (2, new Vector2(1, 2));
        foreach (var (width, height) in new[] { (10, 10), (20, 30), (40, 5) })
        {
            var widget = Add<Widget>(Add<Holder>(table, ""), "");
            (widget.Size, widget.Pivot) = (new Vector2(width, height), Pivot.TopLeft);
        }
        table.Reposition();
        // The first column is as wide as its widest content plus padding on both sides, 40 + 2 =
        // 42, so the second starts at 42 + 1 = 43. The first row is 30 + 4 = 34 high, which puts
        // the next at -(34 + 2) = -36.
        Assert.Equal("1,-2; 43,-2; 1,-36", GetPositions(table));
    }

    [Fact]
    public void A_table_leaves_room_for_frames_anchored_to_a_changed_text()
    {
        var table = Add<TableLayout>(Panel);
        var frames = new List<Widget>();
        for (var i = 0; i < 2; i++)
        {
            var text = Add<Widget>(Add<Holder>(table, ""), "");
            var frame = Add<Widget>(text.Transform.Parent!.SceneObject.GetComponent<Holder>(), "");
            var edges = frame.SceneObject.AddComponent<EdgeAnchors>();
            (edges.Target, edges.Top, edges.Bottom) = (text.Transform, new AnchoredEdge(5), new AnchoredEdge(-5));
            (text.Size, text.Pivot) = (new Vector2(100, 200 + i), Pivot.TopLeft);
            frames.Add(frame);
        }
        table.Reposition();
        World.Step();
        // The bottom of the first frame must touch the top of the second, with neither gap nor
        // overlap.
        Assert.Equal(frames[0].WorldCorners[0].Y, frames[1].WorldCorners[1].Y, 0.0001f);
    }

    [Fact]
    public void Children_move_gradually_to_new_positions_if_MoveSeconds_is_set()
    {
        var grid = Add<Grid>(Panel);
        grid.MoveSeconds = 0.5f;
        // Stops the scaled time, so the test also shows that the movement doesn't depend on it.
        World.Clock.Scale = 0;
        var (a, b) = (Add<Widget>(grid, "a"), Add<Widget>(grid, "b"));
        World.Step();
        a.SceneObject.SetActive(false);
        grid.Reposition();
        World.Step(0.1f);
        Assert.InRange(b.Transform.LocalPosition.X, 1, 99);
        // Together with the step above, 0.6 seconds have passed, more than MoveSeconds, so the end
        // must be reached exactly.
        for (var i = 0; i < 5; i++)
            World.Step(0.1f);
        Assert.Equal(0, b.Transform.LocalPosition.X);
    }

    /// <summary>
    /// Lists inactive children too and rounds to whole units. Trim removes the space that an empty
    /// name leaves in front.
    /// </summary>
    private static string GetPositions(Layout layout)
        => string.Join("; ", layout.Transform.Children.Select(c => $"{c.Name} {c.LocalPosition.X:0},{c.LocalPosition.Y:0}".Trim()));

    /// <summary>
    /// Makes an object a cell of the table without having a size of its own, so only its children
    /// determine the cell.
    /// </summary>
    private sealed class Holder : Component;
}
