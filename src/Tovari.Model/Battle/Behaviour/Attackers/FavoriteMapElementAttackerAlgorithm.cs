namespace Tovari;

/// <summary>Attacks buildings of its favourite kind, and all others when none of that kind is left.</summary>
public class FavoriteMapElementAttackerAlgorithm<T>(Unit unit) : SurfaceAttackerAlgorithm<T>(unit) where T : Building
{
    private IGridPathFinder? favoritePathFinderCache;
    private IGridPathFinder? basicPathFinderCache;

    public override CardFavorite FavoriteTargetType
    {
        get
        {
            if (typeof(T) == typeof(ResourceBuilding))
                return CardFavorite.Treasure;
            return typeof(T) == typeof(DefenceBuilding)
                ? CardFavorite.DefenceBuilding
                : throw new InvalidOperationException("Unknown FavoriteTargetType... " + this);
        }
    }

    private IGridPathFinder FavoritePathFinder => FetchFinder(ref favoritePathFinderCache, typeof(T));

    private IGridPathFinder BasicPathFinder => FetchFinder(ref basicPathFinderCache, typeof(Building));

    public override IGridPathFinder? GetAvailableGridPathFinder()
    {
        if (FavoritePathFinder.HasGoal)
            return FavoritePathFinder;
        return BasicPathFinder.HasGoal ? BasicPathFinder : null;
    }

    public override void ResetPathFinder() => (favoritePathFinderCache, basicPathFinderCache) = (null, null);

    /// <summary>Negates the version of the flow field to all buildings, so that a switch between the two fields changes the result.</summary>
    protected override int GetGridVersion() => FavoritePathFinder.HasGoal ? FavoritePathFinder.Version : -BasicPathFinder.Version;

    protected override MapElement? GetNearestInRangeMapElement() => FavoritePathFinder.HasGoal ? FindNearestInRange<T>(FavoritePathFinder) : FindNearestInRange<Building>(BasicPathFinder);
}

/// <summary>Like the base class, but ignores enemy units.</summary>
public class IgnoreOtherSideUnitsTargetAttackerAlgorithm<T> : FavoriteMapElementAttackerAlgorithm<T> where T : Building
{
    public IgnoreOtherSideUnitsTargetAttackerAlgorithm(Unit unit) : base(unit) => attackUnits = false;

    protected override Unit? GetTargetUnit() => null;
}
