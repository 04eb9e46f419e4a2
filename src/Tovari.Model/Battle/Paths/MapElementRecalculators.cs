namespace Tovari;

/// <summary>Tells a path finder what appeared.</summary>
public readonly record struct AddMapElementRecalculator(IRemoveMapElementHandler Handler, List<MapElement> MapElements) : Recalculable
{
    public void Recalculate() => Handler.AddMapElement(MapElements);
}

/// <summary>Tells a path finder everything that has disappeared since it last heard.</summary>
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
