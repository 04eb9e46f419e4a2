/*
 * Steers by one cached flow field to all buildings, from which the version and the building in
 * range are also taken.
 */
namespace Tovari;

/// <summary>Attacks the nearest building, and enemy units that come near.</summary>
public class AnyAttackerAlgorithm(Unit unit) : SurfaceAttackerAlgorithm<Building>(unit)
{
    private IGridPathFinder? pathFinder;

    public override CardFavorite FavoriteTargetType => CardFavorite.Any;

    private IGridPathFinder PathFinder => FetchFinder(ref pathFinder, typeof(Building));

    public override IGridPathFinder? GetAvailableGridPathFinder() => PathFinder.HasGoal ? PathFinder : null;

    /// <summary>
    /// The next use of PathFinder then hands null to FetchFinder instead of the old finder.
    /// </summary>
    public override void ResetPathFinder() => pathFinder = null;

    protected override int GetGridVersion() => PathFinder.Version;

    protected override MapElement? GetNearestInRangeMapElement() => FindNearestInRange<Building>(PathFinder);
}
