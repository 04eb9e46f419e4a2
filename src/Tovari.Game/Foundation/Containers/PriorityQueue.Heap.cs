/*
 * Keeps _baseHeap as a binary heap: the children of p sit at 2p + 1 and 2p + 2, and no parent
 * comes after its child under _comparer, so index 0 holds the first entry. Insert appends an entry
 * and moves it up; DeleteRoot moves the last entry to the root and then down. Heapify orders a
 * whole list at once.
 */
namespace Tovari;

public partial class PriorityQueue<TPriority, TValue>
{
    private void Insert(TPriority priority, TValue value)
    {
        _baseHeap.Add(new KeyValuePair<TPriority, TValue>(priority, value));
        HeapifyFromEndToBeginning(_baseHeap.Count - 1);
    }

    private void DeleteRoot()
    {
        // Needs at least one entry: with none, last is -1 and the indexer throws.
        var last = _baseHeap.Count - 1;
        _baseHeap[0] = _baseHeap[last];
        _baseHeap.RemoveAt(last);
        HeapifyFromBeginningToEnd(0);
    }

    private void Heapify()
    {
        // Starts at the last parent, index 1 for 5 entries, because leaves are heaps already.
        // Going backwards, both subtrees are in order before their parent is placed.
        for (var i = _baseHeap.Count / 2 - 1; i >= 0; i--)
            HeapifyFromBeginningToEnd(i);
    }

    /// <summary>Moves an entry up to its place and returns that, or −1 for an index past the end.</summary>
    private int HeapifyFromEndToBeginning(int pos)
    {
        if (pos >= _baseHeap.Count)
            return -1;
        while (pos > 0)
        {
            var parent = (pos - 1) >> 1;
            if (!ComesAfter(parent, pos))
                return pos;
            ExchangeElements(parent, pos);
            pos = parent;
        }
        return pos;
    }

    private void HeapifyFromBeginningToEnd(int pos)
    {
        while (true)
        {
            var smallest = pos;
            var left = 2 * pos + 1;
            var right = left + 1;
            if (left < _baseHeap.Count && ComesAfter(smallest, left))
                smallest = left;
            if (right < _baseHeap.Count && ComesAfter(smallest, right))
                smallest = right;
            if (smallest == pos)
                return;
            ExchangeElements(smallest, pos);
            pos = smallest;
        }
    }

    /// <summary>
    /// Strict, so entries of equal priority aren't exchanged.
    /// </summary>
    private bool ComesAfter(int a, int b) => _comparer.Compare(_baseHeap[a].Key, _baseHeap[b].Key) > 0;

    private void ExchangeElements(int pos1, int pos2) =>
        (_baseHeap[pos1], _baseHeap[pos2]) = (_baseHeap[pos2], _baseHeap[pos1]);
}
