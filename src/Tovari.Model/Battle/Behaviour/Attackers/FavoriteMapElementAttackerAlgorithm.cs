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

    private IGridPathFinder Favorite => FetchFinder(ref favoritePathFinderCache, typeof(T));

    private IGridPathFinder Basic => FetchFinder(ref basicPathFinderCache, typeof(Building));

    public override IGridPathFinder? GetAvailableGridPathFinder()
    {
        if (Favorite.HasGoal)
            return Favorite;
        return Basic.HasGoal ? Basic : null;
    }

    public override void ResetPathFinder() => (favoritePathFinderCache, basicPathFinderCache) = (null, null);

    /// <summary>Returns a negative number for the flow field to all buildings, so that a switch between the two fields changes the version.</summary>
    protected override int GetGridVersion() => Favorite.HasGoal ? Favorite.Version : -Basic.Version;

    protected override MapElement? GetNearestInRangeMapElement() => Favorite.HasGoal ? FindNearest<T>(Favorite) : FindNearest<Building>(Basic);
}

/// <summary>Like the base class, but ignores enemy units.</summary>
public class IgnoreOtherSideUnitsTargetAttackerAlgorithm<T> : FavoriteMapElementAttackerAlgorithm<T> where T : Building
{
    public IgnoreOtherSideUnitsTargetAttackerAlgorithm(Unit unit) : base(unit) => attackUnits = false;

    protected override Unit? GetTargetUnit() => null;
}
