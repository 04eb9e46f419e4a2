using System.Collections;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>
/// A binary heap that returns the smallest priority first. Entries with equal priorities aren't always returned in the order of insertion. The heap
/// operations must not change, because replays of battles depend on the resulting order.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
[WireType]
public class PriorityQueue<TPriority, TValue> : ICollection<KeyValuePair<TPriority, TValue>>
{
    [JsonProperty] private readonly List<KeyValuePair<TPriority, TValue>> _baseHeap;
    // Not serialized: a deserialized queue uses the default comparer.
    [NonSerialized] private readonly IComparer<TPriority> _comparer;

    [JsonConstructor]
    public PriorityQueue()
        : this(Comparer<TPriority>.Default)
    {
    }

    public PriorityQueue(int capacity)
        : this(capacity, Comparer<TPriority>.Default)
    {
    }

    public PriorityQueue(IComparer<TPriority> comparer)
        : this(0, comparer)
    {
    }

    public PriorityQueue(int capacity, IComparer<TPriority> comparer)
    {
        _comparer = comparer ?? throw new ArgumentNullException();
        _baseHeap = new List<KeyValuePair<TPriority, TValue>>(capacity);
    }

    public PriorityQueue(IEnumerable<KeyValuePair<TPriority, TValue>> data)
        : this(data, Comparer<TPriority>.Default)
    {
    }

    public PriorityQueue(IEnumerable<KeyValuePair<TPriority, TValue>> data, IComparer<TPriority> comparer)
    {
        if (data == null || comparer == null)
            throw new ArgumentNullException();
        _comparer = comparer;
        _baseHeap = [.. data];
        Heapify();
    }

    /// <summary>The heap itself, not a copy. Callers may replace values but must not change priorities.</summary>
    public List<KeyValuePair<TPriority, TValue>> BaseHeap => _baseHeap;

    public bool IsEmpty => _baseHeap.Count == 0;

    public int Count => _baseHeap.Count;

    public bool IsReadOnly => false;

    /// <summary>The values in heap order, which isn't sorted. Changes during the enumeration are visible.</summary>
    public IEnumerable<TValue> Values
    {
        get
        {
            for (var i = 0; i < _baseHeap.Count; i++)
                yield return _baseHeap[i].Value;
        }
    }

    public void Enqueue(TPriority priority, TValue value) => Insert(priority, value);

    public KeyValuePair<TPriority, TValue> Dequeue()
    {
        var root = Peek();
        DeleteRoot();
        return root;
    }

    public TValue DequeueValue() => Dequeue().Value;

    public KeyValuePair<TPriority, TValue> Peek()
    {
        if (IsEmpty)
            throw new InvalidOperationException("Priority queue is empty");
        return _baseHeap[0];
    }

    public TValue PeekValue() => Peek().Value;

    /// <summary>
    /// Removes the entry at an index of <see cref="BaseHeap"/>. Always restores the heap order, whatever the value of <paramref name="heapify"/>.
    /// </summary>
    public void RemoveAt(int elementIdx, bool heapify)
    {
        var last = _baseHeap.Count - 1;
        _baseHeap[elementIdx] = _baseHeap[Math.Max(last, 0)];
        _baseHeap.RemoveAt(last);
        if (HeapifyFromEndToBeginning(elementIdx) == elementIdx)
            HeapifyFromBeginningToEnd(elementIdx);
    }

    public void Add(KeyValuePair<TPriority, TValue> pair) => Enqueue(pair.Key, pair.Value);

    public void Clear() => _baseHeap.Clear();

    public bool Contains(KeyValuePair<TPriority, TValue> pair) => IndexOf(pair) >= 0;

    public void CopyTo(KeyValuePair<TPriority, TValue>[] array, int arrayIndex) => _baseHeap.CopyTo(array, arrayIndex);

    public bool Remove(KeyValuePair<TPriority, TValue> pair)
    {
        var index = IndexOf(pair);
        if (index < 0)
            return false;
        RemoveAt(index, true);
        return true;
    }

    /// <summary>Enumerates in heap order, which isn't sorted.</summary>
    public IEnumerator<KeyValuePair<TPriority, TValue>> GetEnumerator() => _baseHeap.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public static PriorityQueue<TPriority, TValue> MergeQueues(
        PriorityQueue<TPriority, TValue> pq1, PriorityQueue<TPriority, TValue> pq2)
    {
        if (pq1 == null || pq2 == null)
            throw new ArgumentNullException();
        if (pq1._comparer != pq2._comparer)
            throw new InvalidOperationException("Priority queues to be merged must have equal comparers");
        return MergeQueues(pq1, pq2, pq1._comparer);
    }

    /// <summary>Returns a new queue with the entries of both, ordered by <paramref name="comparer"/>.</summary>
    public static PriorityQueue<TPriority, TValue> MergeQueues(
        PriorityQueue<TPriority, TValue> pq1, PriorityQueue<TPriority, TValue> pq2, IComparer<TPriority> comparer)
    {
        if (pq1 == null || pq2 == null || comparer == null)
            throw new ArgumentNullException();
        return new PriorityQueue<TPriority, TValue>(pq1._baseHeap.Concat(pq2._baseHeap), comparer);
    }

    private int IndexOf(KeyValuePair<TPriority, TValue> pair)
    {
        var priorities = EqualityComparer<TPriority>.Default;
        var values = EqualityComparer<TValue>.Default;
        return _baseHeap.FindIndex(p => priorities.Equals(p.Key, pair.Key) && values.Equals(p.Value, pair.Value));
    }

    private void Insert(TPriority priority, TValue value)
    {
        _baseHeap.Add(new KeyValuePair<TPriority, TValue>(priority, value));
        HeapifyFromEndToBeginning(_baseHeap.Count - 1);
    }

    private void DeleteRoot()
    {
        var last = _baseHeap.Count - 1;
        _baseHeap[0] = _baseHeap[last];
        _baseHeap.RemoveAt(last);
        HeapifyFromBeginningToEnd(0);
    }

    private void Heapify()
    {
        for (var i = _baseHeap.Count / 2 - 1; i >= 0; i--)
            HeapifyFromBeginningToEnd(i);
    }

    /// <summary>Moves an entry up to its position in the heap and returns that position; −1 for an index past the end.</summary>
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

    /// <summary>Moves an entry down to its position in the heap.</summary>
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

    private bool ComesAfter(int a, int b) => _comparer.Compare(_baseHeap[a].Key, _baseHeap[b].Key) > 0;

    private void ExchangeElements(int pos1, int pos2) =>
        (_baseHeap[pos1], _baseHeap[pos2]) = (_baseHeap[pos2], _baseHeap[pos1]);
}
