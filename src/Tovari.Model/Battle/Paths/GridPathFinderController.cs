namespace Tovari;

/// <summary>
/// Registers the shared path finders that a unit needs, until the unit is destroyed. If the unit's range or preferred target changes, the new path
/// finders are registered before the old ones are released, so that the field doesn't discard one that is still needed.
/// </summary>
public class GridPathFinderController
{
    private readonly Unit unit;
    private readonly Field field;
    private int range;
    private CardFavorite favorite;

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
        // First restores the unit's own behaviour: this can register other path finders, which are then released below.
        if (unit.Algorithm is IOverridableAlgorithm algorithm)
            algorithm.EndOverrideAlgorithm(false);
        field.TryRemovePathFinder(unit.Card, range, unit.MinRange, favorite);
    }
}

/// <summary>Finds the paths from all cells to the nearest goal. Methods that return a cell return −1 if they find no path.</summary>
public interface IGridPathFinder
{
    bool HasGoal { get; }

    /// <summary>Changes when the costs or <see cref="HasGoal"/> may have changed.</summary>
    int Version { get; }

    /// <summary>Returns the next cell on the path to the goal, or <paramref name="pos"/> itself if it is a goal.</summary>
    int GetPath(int pos);

    /// <summary>Like <see cref="GetPath(int)"/>, but avoids occupied cells if that doesn't make the path longer.</summary>
    int GetPath(int pos, Units? units);

    /// <summary>Returns the goal to which the path from <paramref name="pos"/> leads.</summary>
    int GetDestination(int pos, Units? units);

    /// <summary>Returns <see cref="HasGoal"/>, regardless of the position.</summary>
    bool HasGoalByPos(int pos);

    /// <summary>Returns 0 if no goal can be reached.</summary>
    int GetCost(int pos);
}

/// <summary>Is notified of elements that are destroyed or built during a battle.</summary>
public interface IRemoveMapElementHandler
{
    /// <summary>
    /// Called with all elements that were destroyed, and all walls that a spell opened to units, since the last call. The caller clears the list
    /// afterwards.
    /// </summary>
    void RemoveMapElement(ClearableList<MapElement> mapElements);

    /// <summary>Called with new elements, and with walls that a spell no longer keeps open.</summary>
    void AddMapElement(List<MapElement> mapElements);
}
