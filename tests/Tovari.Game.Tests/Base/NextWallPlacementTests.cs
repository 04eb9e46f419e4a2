namespace Tovari;

[Collection("Masters")]
public class NextWallPlacementTests
{
    private readonly Field field = new();

    public NextWallPlacementTests() => SampleBuildings.Load();

    /// <summary>The centre of the map is at 42,42.</summary>
    [Theory]
    [InlineData("32,30", "30,30", "34,30")] // Continues the row.
    [InlineData("30,32", "30,34", "30,30")]
    [InlineData("20,42", "", "20,44")] // Without a row, the next wall leads around the centre of the map.
    [InlineData("42,20", "", "44,20")]
    [InlineData("54,54", "", "54,52")] // On a diagonal of the map, the next wall is closer to the centre.
    [InlineData("40,20", "38,20 42,20 40,22", "40,18")] // Only one side of the wall is free.
    [InlineData("40,20", "38,20 42,20 40,22 40,18", "40,20")] // No side is free, so the wall's own position is returned.
    public void Next_wall_is_suggested_along_the_row_or_around_the_map_centre(string wall, string others, string next)
    {
        foreach (var other in others.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Create(other);
        var found = field.Map.GetXY(NextWallPlacement.CalculateNextWallPosition(field, Create(wall), static (_, _) => 0));
        Assert.Equal(next, $"{found.t1},{found.t2}");
    }

    [Theory]
    [InlineData("10,10 12,10 14,10 16,10 18,10", "14,14 14,12 14,10 14,8 14,6")]
    [InlineData("10,2 12,2 14,2 16,2 18,2", "14,8 14,6 14,4 14,2 14,0")] // Shifted, because one end would be outside the map.
    public void Wall_row_turns_around_its_centre_within_the_map(string row, string expected)
    {
        List<(int, int)> cells = [.. row.Split(' ').Select(static cell => (int.Parse(cell.Split(',')[0]), int.Parse(cell.Split(',')[1])))];
        Assert.Equal(expected, string.Join(' ', MapElementComponent.Rotate(cells, field.Map.Width, field.Map.Height).Select(static cell => $"{cell.X},{cell.Y}")));
    }

    private MapElement Create(string cell)
    {
        var (x, y) = (int.Parse(cell.Split(',')[0]), int.Parse(cell.Split(',')[1]));
        return field.CreateMapElement(field.Map.GetPosFromXY(x, y), MapType.Wall, 0, 0)!;
    }
}
