namespace Tovari;

/// <summary>Reports new elements, and walls that a spell no longer keeps open, to the handler.</summary>
public readonly record struct AddMapElementRecalculator(IRemoveMapElementHandler Handler, List<MapElement> MapElements) : Recalculable
{
    public void Recalculate() => Handler.AddMapElement(MapElements);
}

/// <summary>Reports to the handler all elements that were removed, and all walls that a spell opened, since the last report.</summary>
public readonly record struct RemoveMapElementRecalculator(IRemoveMapElementHandler Handler, Field Field) : Recalculable
{
    public void Recalculate()
    {
        if (!Field.RemovedElemQueue.TryGetValue(Handler, out var removed) || removed.size == 0)
            return;
        Handler.RemoveMapElement(removed);
        removed.Clear();
    }
}
