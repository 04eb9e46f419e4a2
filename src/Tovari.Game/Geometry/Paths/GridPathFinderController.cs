namespace Tovari;

/// <summary>
/// Keeps the shared path finders that one unit needs registered with the field, for as long as the unit lives. The new
/// key is registered before the old one is released, so that a finder of both is never dropped between.
/// </summary>
public class GridPathFinderController
{
    private readonly Unit unit;
    private readonly Field field;
    private int range;
    private CardFavorite favorite;

    /// <summary>Range and favourite are those of the unit's card.</summary>
    public GridPathFinderController(Unit unit, Field field, int range, CardFavorite favorite)
    {
        this.unit = unit;
        this.field = field;
        this.range = range;
        this.favorite = favorite;
        AddPathFinder(range, favorite);
        unit.DestroyObservers += OnUnitDestroy;
    }

    public void SetRange(int range)
    {
        if (range != this.range)
            Change(range, favorite);
    }

    public void SetFavorite(CardFavorite favorite)
    {
        if (favorite != this.favorite)
            Change(range, favorite);
    }

    private void Change(int newRange, CardFavorite newFavorite)
    {
        var (oldRange, oldFavorite) = (range, favorite);
        (range, favorite) = (newRange, newFavorite);
        AddPathFinder(newRange, newFavorite);
        field.TryRemovePathFinder(unit.Card, oldRange, unit.MinRange, oldFavorite);
    }

    private void AddPathFinder(int range, CardFavorite favorite)
    {
        field.AddGridPathFinder(unit.Card, range, unit.MinRange, favorite);
        if (unit.Algorithm is IResetPathFinderAlgorithm algorithm)
            algorithm.ResetPathFinder();
    }

    private void OnUnitDestroy()
    {
        unit.DestroyObservers -= OnUnitDestroy;
        // The behaviour that comes back sets its own favourite, which is the one to release.
        if (unit.Algorithm is IOverridableAlgorithm algorithm)
            algorithm.EndOverrideAlgorithm(false);
        field.TryRemovePathFinder(unit.Card, range, unit.MinRange, favorite);
    }
}
