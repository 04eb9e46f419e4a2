using System.Collections;

namespace Tovari;

/// <summary>
/// Map elements by ascending object id, which is the order of every search among the standing ones. A plain loop over
/// it allocates nothing. Equal ids count as one element.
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
