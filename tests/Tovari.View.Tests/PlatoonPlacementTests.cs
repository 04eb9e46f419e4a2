namespace Tovari;

[Collection("Shared state")]
public sealed class PlatoonPlacementTests : SessionTest
{
    /// <summary>Squared radius in which a free position for a platoon is searched, in cells.</summary>
    private const int MaxSquaredDistance = 30;

    /// <summary>The same if only other platoons block the wanted position.</summary>
    private const int MaxSquaredDistanceBesidePlatoons = 140;

    [Fact]
    public void Platoons_dropped_at_one_point_are_placed_around_it()
    {
        PrepareStage(101);
        var field = session.Field!;
        var point = new VectorFixedPoint2(8, 42);
        var placed = new List<VectorFixedPoint2>();
        for (var i = 0; i < Team.MAX_MEMBER_COUNT; i++)
        {
            var place = new PlatoonPlacement(field, placed).FindNearest(point, MaxSquaredDistance, MaxSquaredDistanceBesidePlatoons);
            Assert.True(new PlatoonPlacement(field, placed).IsPlaceable(place), $"{i} platoons are placed, but the next one is at the invalid position {place}");
            placed.Add(place);
        }
        Assert.Equal(point, placed[0]);
        Assert.All(placed, place => Assert.True((place - point).SqrMagnitude < 50));

        // A position in the middle of the base is returned unchanged, so that the game can refuse it instead of moving the platoon far away.
        Assert.Equal(field.Castle!.Position, new PlatoonPlacement(field, []).FindNearest(field.Castle.Position, MaxSquaredDistance, MaxSquaredDistanceBesidePlatoons));
    }
}
