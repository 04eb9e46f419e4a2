/*
 * Keeps the costs and inRangeMapElements up to date when elements are built or destroyed. New
 * targets and freed cells are queued in gridPathFinder, and one CalculateCost then spreads them.
 * Changes that may raise costs go through RecalculateFully instead, which collects the goals anew
 * from the living elements in footPrints.
 */
namespace Tovari;

public partial class RangeGridPathFinder
{
    public void AddMapElement(List<MapElement> mapElements)
    {
        var targetAdded = false;
        var costsMayRise = false;
        foreach (var element in mapElements)
        {
            if (!element.IsAlive)
                continue;
            if (!Target.IsInstanceOfType(element))
            {
                // Something that isn't a target may block ways, which queuing new goals can't
                // express.
                costsMayRise = true;
                continue;
            }

            footPrints.AddMapElement(element);
            gridPathFinder.AddGoalsAndEnqueueCalculation(element, WallJumping);
            foreach (var cell in footPrints.Dictionary[element])
                TryAddInRangePosition(cell, element);
            targetAdded = true;
        }

        // A full calculation covers the targets queued above too, since footPrints already holds
        // them.
        if (costsMayRise)
            RecalculateFully(new SortedSet<int>(IntComparer.Instance));
        else if (targetAdded)
            gridPathFinder.CalculateCost();
    }

    public void RemoveMapElement(ClearableList<MapElement> mapElements)
    {
        var costsMayRise = false;
        foreach (var element in mapElements)
        {
            costsMayRise |= element is Wall { IsAlive: true, IsDisabled: true };
            // Has to run before footPrints.Remove, because it looks up the element's cells there.
            ForgetInRange(element);
            costsMayRise |= footPrints.Remove(element, TryAddInRangePosition);
        }

        if (costsMayRise)
        {
            gridPathFinder.Goals.Clear();
            RecalculateFully(gridPathFinder.Goals);
            return;
        }

        var enqueued = false;
        // The |= doesn't short-circuit, so the cells of each element are queued even after an
        // earlier one succeeded.
        foreach (var element in mapElements)
            enqueued |= gridPathFinder.EnqueueCalculate(element.GetFootPrintPositions());
        if (enqueued)
            gridPathFinder.CalculateCost();
    }

    private void ForgetInRange(MapElement element)
    {
        if (!footPrints.Dictionary.TryGetValue(element, out var cells))
            return;
        foreach (var cell in cells)
        {
            if (!inRangeMapElements.TryGetValue(cell, out var elements))
                continue;
            elements.Remove(element);
            // The cell goes with its last element, so no empty collection stays behind.
            if (elements.Count == 0)
                inRangeMapElements.Remove(cell);
        }
    }

    private void RecalculateFully(SortedSet<int> goals)
    {
        foreach (var (element, cells) in footPrints.Dictionary)
        {
            if (element.IsAlive)
                goals.UnionWith(cells);
        }
        // Lets those who compare versions tell a new field from a mended one.
        version += gridPathFinder.Version + 1;
        gridPathFinder.DoFullRecalc(field.Map, goals, GetWalkCostMapData());
    }
}
