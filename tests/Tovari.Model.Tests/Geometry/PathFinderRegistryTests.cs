/*
 * Covers how path finders are identified, replaced and released, and the special finder for units
 * whose range covers the whole field. Keys made of range, minimum range, target type and jumping
 * are sorted by a comparer. The controller test uses a field that only records calls and an
 * algorithm that only counts resets, so the order of registrations can be read as a list of
 * strings.
 */
namespace Tovari;

public class PathFinderRegistryTests
{
    [Fact]
    public void Keys_sort_by_range_then_minimum_then_jumping_then_name()
    {
        GridPathFinderStatus[] sorted =
        [
            new(1, 0, typeof(PathField.House), false), new(1, 0, typeof(PathField.Tower), false),
            new(1, 0, typeof(PathField.House), true), new(1, 2, typeof(PathField.House), false),
            new(9, 0, typeof(PathField.House), false),
        ];
        // Starts from the reverse order, so that a comparer treating two keys as equal would leave
        // them in the wrong order.
        Assert.Equal(sorted, sorted.Reverse().Order(GridPathFinderStatusComparer.Instance));
        // The two keys differ only in the minimum range, which doesn't affect the hash. Equal
        // hashes therefore don't mean equal keys.
        Assert.Equal(sorted[0].GetHashCode(), sorted[3].GetHashCode());
        Assert.Equal("GridPathFinderStatus : Range 1, FavoriteType House, Jumpability True", sorted[2].ToString());
    }

    [Fact]
    public void Units_with_global_range_stay_in_place_while_a_target_exists()
    {
        var field = new PathField();
        var finder = new GlobalGridPathFinder(field, typeof(PathField.House));
        Assert.Equal((false, 1), (finder.HasGoal, finder.Version));

        var house = field.Place(new PathField.House(), 10, 10);
        field.Place(new PathField.House(), 50, 50);
        // Placing a building on the field doesn't inform the finder; only AddMapElement does,
        // which also raises the version.
        Assert.False(finder.HasGoal);
        finder.AddMapElement([house]);
        Assert.Equal((true, 2), (finder.HasGoal, finder.Version));
        Assert.Equal(77, finder.GetDestination(77, null));
        Assert.Same(house, finder.GetNearestMapElementInRange(0));
    }

    [Fact]
    public void A_unit_registers_a_new_path_finder_before_releasing_the_old_one()
    {
        var field = new RecordingField();
        var behaviour = new OverridingAlgorithm();
        var unit = BlankUnit.Create();
        unit.Algorithm = behaviour;
        var controller = new GridPathFinderController(unit, field, 5, CardFavorite.Any);
        controller.SetRange(5);
        controller.SetRange(31);
        controller.SetFavorite(CardFavorite.Wall);
        // Simulates an algorithm that changes the favourite while the unit is being destroyed. The
        // finder registered at this late moment must be released as well.
        behaviour.Ended = () => controller.SetFavorite(CardFavorite.Treasure);
        unit.Destroy();
        unit.Destroy();

        // Setting the range 5 again adds no second entry. Every "+" comes before the "-" of the
        // finder it replaces, and each registration has exactly one release, even though Destroy
        // is called twice.
        Assert.Equal(
            ["+5 Any", "+31 Any", "-5 Any", "+31 Wall", "-31 Any", "+31 Treasure", "-31 Wall", "-31 Treasure"], field.Calls);
        Assert.Equal(4, behaviour.ResetCount);
    }

    private class RecordingField : Field
    {
        public readonly List<string> Calls = [];

        public override void AddGridPathFinder(Card card, int range, int minRange, CardFavorite favorite) => Calls.Add($"+{range} {favorite}");

        public override void TryRemovePathFinder(Card card, int range, int minRange, CardFavorite favorite) => Calls.Add($"-{range} {favorite}");
    }

    /// <summary>
    /// Members that deal with movement or abilities throw, so the test fails if the controller
    /// touches more than resets and the end of the override.
    /// </summary>
    private class OverridingAlgorithm() : BaseUnitAlgorithm(null!), IResetPathFinderAlgorithm, IOverridableAlgorithm
    {
        public override FieldElement? CurrentTarget => null;

        public Algorithm? BaseAlgorithm => null;

        public Algorithm? TemporaryAlgorithm => null;

        public int ResetCount { get; private set; }

        public Action? Ended { get; set; }

        public void ResetPathFinder() => ResetCount++;

        public void EndOverrideAlgorithm(bool forceCalculateDestination) => Ended?.Invoke();

        public override VectorFixedPoint2 GetDestination() => throw new NotSupportedException();

        public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition) => throw new NotSupportedException();

        public override void DoAbility(FieldElement target) => throw new NotSupportedException();
    }
}
