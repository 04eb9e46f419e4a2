/*
 * Narrows the visible part of an array by moving two indices, start and end, while the elements
 * stay where they are. Indexer, count and search work relative to start, whereas the enumerator
 * walks the array's own indices. Both trim methods move their index first and then let
 * EmptyIfOutOfBounds repair a view that was trimmed too far. The IList members for inserting,
 * removing, clearing and copying throw.
 */
using System.Collections;

namespace Tovari;

/// <summary>A view of an array that can be trimmed at both ends without copying. Writes change the array itself.</summary>
public class FastResizeArray<T>(T[] arr) : IList<T>
{
    private readonly T[] arr = arr;
    private int start;
    /// <summary>
    /// Inclusive, so an empty array starts with −1.
    /// </summary>
    private int end = arr.Length - 1;

    /// <summary>Only checks the bounds of the array, not those of the view.</summary>
    public T this[int index]
    {
        get => arr[start + index];
        set => arr[start + index] = value;
    }

    /// <summary>
    /// With 5 elements, TrimStart(2) and TrimEnd(1) leave start 2 and end 3, hence a count of 2. An
    /// empty view has start at end + 1.
    /// </summary>
    public int Count => end - start + 1;

    public bool IsReadOnly => false;

    public void TrimStart(int count)
    {
        // A negative count is treated as 0, so a trim can't widen the view again.
        start += Math.Max(count, 0);
        EmptyIfOutOfBounds("TrimStart", count);
    }

    public void TrimEnd(int count)
    {
        end -= Math.Max(count, 0);
        EmptyIfOutOfBounds("TrimEnd", count);
    }

    /// <summary>
    /// The result counts from the start of the view and fits the indexer; −1 means not found.
    /// </summary>
    public int IndexOf(T item)
    {
        var equality = EqualityComparer<T>.Default;
        for (var i = 0; i < Count; i++)
        {
            if (equality.Equals(this[i], item))
                return i;
        }
        return -1;
    }

    public bool Contains(T item) => IndexOf(item) >= 0;

    public IEnumerator<T> GetEnumerator() => new OwnEnumerator(this);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Insert(int index, T item) => throw CreateNotImplementedError("Insert");

    public void RemoveAt(int index) => throw CreateNotImplementedError("RemoveAt");

    public void Add(T item) => throw CreateNotImplementedError("Add");

    public void Clear() => throw CreateNotImplementedError("Clear");

    public void CopyTo(T[] array, int arrayIndex) => throw CreateNotImplementedError("CopyTo");

    public bool Remove(T item) => throw CreateNotImplementedError("Remove");

    private void EmptyIfOutOfBounds(string operation, int count)
    {
        if (start <= end + 1)
            return;
        LogService.LogWarning(
            $"Tried to {operation} FastResizeArray beyond bounds! {start} > {end + 1} -- trimming by {count}");
        // Restores a count of exactly 0: TrimStart(5) on 3 elements gives start 5 and end 2, and
        // start goes back to 3.
        start = end + 1;
    }

    private static NotImplementedException CreateNotImplementedError(string operation) =>
        new($"FastResizeArray.{operation} not implemented");

    /// <summary>Skips elements that are trimmed from the end during the enumeration.</summary>
    public class OwnEnumerator(FastResizeArray<T> p) : IEnumerator<T>
    {
        /// <summary>
        /// An index into the array, not the view; −1 means that the enumeration hasn't begun.
        /// </summary>
        private int i = -1;

        public T Current => p.arr[i];

        object? IEnumerator.Current => Current;

        public bool MoveNext()
        {
            // The end is read anew on each move, while start matters only for the first one.
            if (i < 0 && p.Count == 0 || i >= p.end)
                return false;
            i = i < 0 ? p.start : i + 1;
            return true;
        }

        public void Reset() => i = -1;

        public void Dispose()
        {
        }
    }
}
