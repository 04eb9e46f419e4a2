/*
 * Checks CellSet against a SortedSet with random additions and removals, and checks that removing
 * cells during an enumeration is allowed.
 */
namespace Tovari;

public class CellSetTests
{
    [Fact]
    public void A_cell_set_behaves_like_a_sorted_set()
    {
        var random = new Random(84);
        var (cells, expected) = (new CellSet(), new SortedSet<int>());
        for (var i = 0; i < 5000; i++)
        {
            // In clusters, so that some of the set's 64-bit words contain many cells and others none.
            var cell = random.Next(12) * 601 + random.Next(70);
            if (random.Next(3) == 0)
                Assert.Equal(expected.Remove(cell), cells.Remove(cell));
            else
            {
                cells.Add(cell);
                expected.Add(cell);
            }
        }
        Assert.Equal(expected, cells);
        // Numbers outside the stored range are reported as missing instead of causing an error.
        Assert.Equal((expected.Count, false, false), (cells.Count, cells.Contains(-1), cells.Contains(1_000_000)));
    }

    [Fact]
    public void Enumeration_skips_cells_that_are_removed_during_it()
    {
        // 63 and 64 lie on either side of a 64-bit word boundary, so the removed cell is the first
        // of the next word.
        CellSet cells = [3, 63, 64, 200];
        var enumerated = new List<int>();
        foreach (var cell in cells)
        {
            enumerated.Add(cell);
            cells.Remove(cell + 1);
        }
        Assert.Equal([3, 63, 200], enumerated);
    }
}
