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

/// <summary>Leads units from any cell to the nearest goal. −1 stands for no cell.</summary>
public interface IGridPathFinder
{
    bool HasGoal { get; }

    /// <summary>Changes whenever the costs were computed anew.</summary>
    int Version { get; }

    /// <summary>The next cell from <paramref name="pos"/>; the cell itself on a goal.</summary>
    int GetPath(int pos);

    /// <summary>As <see cref="GetPath(int)"/>, but passes by occupied cells where that costs nothing.</summary>
    int GetPath(int pos, Units? units);

    /// <summary>The goal that the steps from <paramref name="pos"/> lead to.</summary>
    int GetDestination(int pos, Units? units);

    bool HasGoalByPos(int pos);

    /// <summary>0 when no goal can be reached.</summary>
    int GetCost(int pos);
}

/// <summary>Wants to know what was destroyed or built during a battle.</summary>
public interface IRemoveMapElementHandler
{
    /// <summary>Elements destroyed, and walls opened, since the last call. The list belongs to the caller.</summary>
    void RemoveMapElement(ClearableList<MapElement> mapElements);

    void AddMapElement(List<MapElement> mapElements);
}
