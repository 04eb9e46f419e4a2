/*
 * Checks how many units stroll for a given unit count, and that steps of the calculated stride
 * reach every cell of the field.
 */
namespace Tovari;

public class StrollingUnitsTests
{
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(3, 1)]
    [InlineData(4, 2)]
    [InlineData(9, 3)]
    [InlineData(12, 3)]
    [InlineData(13, 4)]
    [InlineData(18, 4)]
    [InlineData(19, 5)]
    public void Only_some_of_the_units_stroll(int units, int strollers) => Assert.Equal(strollers, StrollingUnits.ReduceCount(units));

    [Fact]
    public void Steps_of_the_calculated_length_visit_every_cell_of_the_field()
    {
        var stride = StrollingUnits.FindStride(Field.FIELD_AREA);
        var visited = new HashSet<int>();
        // The loop ends at the first repeated cell, so the count equals the area only if stride
        // and area share no factor.
        for (var cell = 0; visited.Add(cell); cell = (cell + stride) % Field.FIELD_AREA)
        {
        }
        Assert.Equal((17, Field.FIELD_AREA), (stride, visited.Count));
    }
}
