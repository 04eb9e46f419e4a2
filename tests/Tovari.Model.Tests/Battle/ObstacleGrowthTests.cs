/*
 * Tests how a field catches up on the obstacles that have grown since the time stored in its data.
 * Read creates an empty field whose last growth lies at a chosen time, CreateObstacles adds what
 * is due, and Write serializes the field so that the advanced time can be read.
 */
using Google.FlatBuffers;

namespace Tovari;

[Collection("Masters")]
public class ObstacleGrowthTests
{
    private static readonly TimeSpan hour = TimeSpan.FromHours(1);

    public ObstacleGrowthTests() => SampleBuildings.Load();

    /// <summary>
    /// 150 minutes advance the stored time by 2 hours, so the other 30 minutes count toward the
    /// next obstacle. 144000 minutes are 2400 hours, but one call handles at most 1000.
    /// </summary>
    [Theory]
    [InlineData(59, 0)]
    [InlineData(150, 2)]
    [InlineData(144000, 1000)]
    public void Obstacles_grow_in_whole_hours_and_remaining_minutes_are_kept(int minutes, int hours)
    {
        var start = DateTime.UtcNow - TimeSpan.FromMinutes(minutes);
        var field = Read(start);
        field.CreateObstacles(false);
        Assert.Equal(start + hours * hour, DateTime.FromBinary(Write(field).LastObstacleAddedTime));
        Assert.True(hours < 1000 || field.MapElements.Count > 5);
        Assert.Empty(field.OverlapElementIds);
        Assert.All(field.MapElements, element => Assert.Equal(BuildingState.Obstacle, element.GetBuildingState()));
    }

    [Fact]
    public void Obstacles_of_the_elapsed_time_are_skipped_if_only_the_time_is_updated()
    {
        var field = Read(DateTime.UtcNow - 1000 * hour);
        field.CreateObstacles(true);
        // The first call has already moved the stored time forward, so nothing is due here.
        field.CreateObstacles(false);
        Assert.Empty(field.MapElements);
        // The simulation returns counts and leaves the field empty.
        var (jewels, plain) = field.SimulateObstacles(1000, 0);
        Assert.Equal((0, true), (jewels, plain > 5));
        Assert.Empty(field.MapElements);
    }

    private static Field Read(DateTime lastTime)
    {
        var field = new Field();
        field.Deserialize(SampleTable.Create(builder => FieldData.CreateFieldData(
            builder, Field.EXPECTED_WIDTH, Field.EXPECTED_HEIGHT, lastObstacleAddedTime: lastTime.ToBinary())));
        return field;
    }

    private static FieldData Write(Field field) =>
        Table.GetRootAsCardType<FieldData>(new ByteBuffer(field.SerializeRoot().AsSpan().ToArray()));
}
