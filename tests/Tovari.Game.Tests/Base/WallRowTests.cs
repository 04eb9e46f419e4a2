/*
 * Checks which cell is suggested for the next wall of a row, by placing walls on a new field in
 * the listed order and comparing the suggestion with the expected cell.
 */
namespace Tovari;

[Collection("Masters")]
public class WallRowTests
{
    private readonly Field field = new();

    public WallRowTests() => SampleBuildings.Load();

    /// <summary>The map's middle is 42,42.</summary>
    [Theory]
    [InlineData("30,30 32,30", "34,30", "goes on with a row to the right")]
    [InlineData("30,34 30,32", "30,30", "and with one to the near side")]
    [InlineData("20,42", "20,44", "else it leads around the middle of the map")]
    [InlineData("40,20 38,20 42,20 40,22", "40,18", "takes the last free cell")]
    public void The_next_wall(string walls, string next, string rule)
    {
        // The rule text also steers the test: if it starts with "takes", the first wall counts as
        // the bought one instead of the last.
        Assert.NotEmpty(rule);
        VectorInt2[] cells = [.. walls.Split(' ').Select(Read)];
        var placed = Array.ConvertAll(cells, Create);
        // The wall that was bought last is the last of a row, or the one in the middle.
        var bought = rule.StartsWith("takes") ? placed[0] : placed[^1];
        // The callback answers 0 to everything, so a choice that is left to it comes out the same
        // in each run.
        var found = field.Map.GetXY(WallRow.CalculateNextWallPosition(field, bought, static (_, _) => 0));
        Assert.Equal(Read(next), new VectorInt2(found.t1, found.t2));
    }

    private static VectorInt2 Read(string cell) => new(int.Parse(cell.Split(',')[0]), int.Parse(cell.Split(',')[1]));

    private MapElement Create(VectorInt2 cell) => field.CreateMapElement(field.Map.GetPosFromXY(cell.x, cell.y), MapType.Wall, 0, 0, false, false, false)!;
}
