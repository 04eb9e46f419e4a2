/*
 * Writes fields to FlatBuffers records and reads them back, including records of older, smaller
 * fields and records with impossible contents. SerializeAndRead takes the regular way through
 * SerializeRoot, while WriteWithWidth builds a record by hand to claim a different size. Walls are
 * stored as plain numbers apart from the other elements, so they are compared and written
 * separately. Records that can't be valid must end in an InvalidDataException, and quickly.
 */
using Google.FlatBuffers;

namespace Tovari;

[Collection("Masters")]
public class FieldRecordTests
{
    [Fact]
    public void The_base_of_a_new_player_is_serialized_completely()
    {
        SampleBuildings.Load();
        var field = Field.CreateInitialField(7);
        Assert.Equal((16, 10, 32), (Count<Wall>(field), Count<Building>(field), Count<Obstacle>(field)));
        Assert.Empty(field.OverlapElementIds);
        Assert.Equal(field.Map.GetPosFromXY(30, 50), field.Castle!.MapPosition);

        var mine = field.GetAnyMapElement<ResourceProduceBuilding>()!;
        // The stored amount and the running upgrade differ from a fresh base, so a value lost in
        // the record can't be hidden by a default.
        mine.StoredResources[0].SetAmount(77);
        var cannon = field.GetAnyMapElement<Cannon>()!;
        cannon.StartUpgrade();
        field.UnDestroyEverything();

        var read = SerializeAndRead(field);
        Assert.Equal(DescribeAllButWalls(field), DescribeAllButWalls(read));
        // Walls are sorted before the comparison, so their order in the list doesn't matter, only
        // their positions and levels.
        Assert.Equal(
            field.MapElements.OfType<Wall>().Select(wall => (wall.MapPosition, wall.Level)).Order(),
            read.MapElements.OfType<Wall>().Select(wall => (wall.MapPosition, wall.Level)).Order());
        // The upgrading cannon blocks 5 x 5 cells instead of 4 x 4, so the costs agree only if its
        // state was restored before they were computed.
        Assert.Equal(field.WalkCostMap.GetData(), read.WalkCostMap.GetData());
        Assert.Equal(77, read.GetAnyMapElement<ResourceProduceBuilding>()!.StoredResources[0].Amount);
        Assert.Equal(cannon.BuildStartTime, read.GetAnyMapElement<Cannon>()!.BuildStartTime);
        // Writing the read field again must give the same bytes, which also covers values that
        // aren't compared above.
        Assert.Equal(field.SerializeRoot().AsSpan(), read.SerializeRoot().AsSpan());
    }

    [Fact]
    public void A_wall_that_is_not_placed_yet_is_not_saved()
    {
        SampleBuildings.Load();
        var field = Field.CreateInitialField(7);
        field.CreateMapElement(0, MapType.Wall, 0, 0, findEmpty: true, initializeContext: true);
        // The field in memory has the 17th wall, but its record contains only the 16 that are
        // placed.
        Assert.Equal((17, 16), (Count<Wall>(field), Count<Wall>(SerializeAndRead(field))));
    }

    [Theory]
    [InlineData(42, 10, 7, 20, 14)]
    [InlineData(40, 10, 7, 22, 16)]
    [InlineData(84, 10, 7, 10, 7)]
    public void Cells_of_smaller_old_fields_are_converted_to_the_current_size(int width, int x, int y, int newX, int newY)
    {
        var field = new Field();
        // The old position is x + y * width. Coordinates are doubled and the result is centred: at
        // width 40, doubling gives 80 of 84 cells, so 2 are added on each side and 10, 7 becomes
        // 22, 16. At width 42 nothing is added, and at 84 the cell stays as it is.
        Assert.Equal(field.Map.GetPosFromXY(newX, newY), field.GetNewMapPosFromOld(x + y * width, width, width));
    }

    [Fact]
    public void Reading_a_smaller_old_field_places_its_elements_without_overlap()
    {
        SampleBuildings.Load();
        var source = new Field();
        for (var i = 0; i < 3; i++)
            source.CreateMapElement(0, MapType.Cannon, 0, 0, findEmpty: true)!.SetSequenceId(source);
        source.CreateMapElement(0, MapType.Wall, 0, 1, findEmpty: true);
        source.CreateMapElement(0, MapType.Obstacle, (int)ObstacleType.SmallTree, 0, findEmpty: true);
        // All elements get the same cell of the old grid, so they collide when they are read and
        // have to be moved apart.
        source.MapElements.ForEach(element => element.Reposition(10 + 10 * 42));

        var read = new Field();
        read.Deserialize(WriteWithWidth(source, 42));
        Assert.Equal((3, 1), (Count<Cannon>(read), Count<Obstacle>(read)));
        Assert.Equal(1, read.MapElements.OfType<Wall>().Single().Level);
        Assert.Empty(read.OverlapElementIds);
        // The first element keeps the converted place, 10, 10 doubled to 20, 20. The others move
        // to free cells, and none of them is lost.
        Assert.Equal(read.Map.GetPosFromXY(20, 20), read.MapElements[0].MapPosition);

        // Old fields can be smaller than the current size, but neither empty nor larger.
        foreach (var width in (int[])[0, Field.EXPECTED_WIDTH + 2, int.MaxValue])
            Assert.Throws<InvalidDataException>(() => new Field().Deserialize(WriteWithWidth(source, width)));
    }

    [Fact]
    public void An_element_outside_of_the_field_is_refused()
    {
        SampleBuildings.Load();
        var source = new Field();
        source.CreateMapElement(0, MapType.Cannon, 0, 0, findEmpty: true);
        // The position itself is inside the field, but a cannon is 6 cells wide and would reach
        // beyond the 84 columns from 80.
        source.MapElements[0].Reposition(source.Map.GetPosFromXY(80, 20));
        Assert.Throws<InvalidDataException>(() => SerializeAndRead(source));
    }

    /// <summary>If positions weren't checked, the first record would start a search for free space that takes hours.</summary>
    [Theory]
    [InlineData(1, 2, 1, 0xFFFFFF)]
    [InlineData(1, 84, 1, 83)]
    [InlineData(42, 42, 1, -1)]
    [InlineData(42, 42, 1_000_000, 0)]
    [InlineData(84, 84, 1_000_000, 0)]
    public void Fields_with_impossible_walls_are_refused_within_a_second(int width, int height, int walls, int position)
    {
        SampleBuildings.Load();
        var builder = new FlatBufferBuilder(32);
        // All walls of a record share one position. A wall takes 2 x 2 cells, so an 84 x 84 field
        // holds at most 1764, far fewer than the million in two of the cases.
        var wallData = FieldData.CreateWallDataVector(builder, Enumerable.Repeat(position, walls).ToArray());
        FieldData.FinishFieldDataBuffer(builder, FieldData.CreateFieldData(builder, width, height, wallData: wallData));
        var record = builder.SizedByteArray();

        // The time is the CPU time of this thread, so other processes on a busy machine don't
        // count. The record is built before the measurement starts.
        var start = CpuClock.ThreadMilliseconds;
        Assert.Throws<InvalidDataException>(() => FlatBuffersIndex.Instantiate(new ByteBuffer(record), null));
        Assert.InRange(CpuClock.ThreadMilliseconds - start, 0, 1000);
    }

    [Fact]
    public void A_small_field_with_maximum_walls_is_read_within_a_second()
    {
        SampleBuildings.Load();
        var start = CpuClock.ThreadMilliseconds;
        // These are as many walls as fit into the current field, all at position 0, so nearly
        // every one needs a search for another place. Unlike the records above, this one must be
        // accepted.
        new Field().Deserialize(SampleTable.Create(static builder => FieldData.CreateFieldData(
            builder, 42, 42, wallData: FieldData.CreateWallDataVector(builder, new int[Field.EXPECTED_WIDTH * Field.EXPECTED_HEIGHT / 4]))));
        Assert.InRange(CpuClock.ThreadMilliseconds - start, 0, 1000);
    }

    /// <summary>
    /// OfType also counts derived classes. Walls aren't derived from Building, so the counts of the
    /// two don't overlap.
    /// </summary>
    private static int Count<T>(Field field) => field.MapElements.OfType<T>().Count();

    private static IEnumerable<(Type, int, int, int, int, BuildingState)> DescribeAllButWalls(Field field) =>
        from element in field.MapElements
        where element is not Wall
        select (element.GetType(), element.GetId(), element.ObjectId, element.FieldSequenceId, element.MapPosition, element.GetBuildingState());

    private static Field SerializeAndRead(Field field)
    {
        // The bytes are copied into an array of their own for the reader. Instantiate finds the
        // class from the record, hence the cast.
        var record = field.SerializeRoot();
        return (Field)FlatBuffersIndex.Instantiate(new ByteBuffer(record.AsSpan().ToArray()), null)!;
    }

    /// <summary>Returns the record of a field, but with the given side length. The positions of its elements aren't converted.</summary>
    private static FieldData WriteWithWidth(Field field, int width) => SampleTable.Create(builder =>
    {
        // Walls are left out here because they go into the vector of numbers below. For example, a
        // wall of level 1 at position 430 becomes 16777216 + 430 = 16777646.
        var offsets = FlatArray.Serialize(builder, field.MapElements.FindAll(element => element is not Wall));
        var elements = FieldData.CreateMapElementsVector(builder, offsets);
        // Each wall is one number: the position, and the level in the highest byte.
        var walls = FieldData.CreateWallDataVector(
            builder, [.. field.MapElements.OfType<Wall>().Select(wall => wall.MapPosition | wall.Level << 24)]);
        return FieldData.CreateFieldData(builder, width, width, elements, wallData: walls);
    });
}
