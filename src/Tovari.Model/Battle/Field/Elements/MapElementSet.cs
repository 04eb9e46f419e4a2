using System.Collections;

namespace Tovari;

/// <summary>
/// Map elements, sorted by object id for binary searches. Elements with the same id count as one. A foreach loop over this class
/// allocates nothing.
/// </summary>
public class MapElementSet : IReadOnlyCollection<MapElement>
{
    private readonly List<MapElement> elements = [];

    public int Count => elements.Count;

    public MapElement this[int index] => elements[index];

    public bool Add(MapElement element)
    {
        var index = Find(element);
        if (index >= 0)
            return false;
        elements.Insert(~index, element);
        return true;
    }

    public bool Remove(MapElement element)
    {
        var index = Find(element);
        if (index < 0)
            return false;
        elements.RemoveAt(index);
        return true;
    }

    public bool Contains(MapElement element) => Find(element) >= 0;

    public List<MapElement>.Enumerator GetEnumerator() => elements.GetEnumerator();

    IEnumerator<MapElement> IEnumerable<MapElement>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private int Find(MapElement element) => elements.BinarySearch(element, FieldElement.ObjectIdComparer<MapElement>.Instance);
}
