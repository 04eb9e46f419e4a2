namespace Tovari;

/// <summary>
/// A growable list that keeps its storage when cleared. <see cref="Clear"/> only resets the count, so the old elements stay referenced until they are
/// overwritten or the storage is trimmed or released.
/// </summary>
public class ClearableList<T>
{
    private const int SMALLEST_BUFFER = 32;

    private T[]? buffer;

    public int size { get; private set; }

    public ClearableList()
    {
    }

    public ClearableList(int startingSize) => buffer = new T[startingSize];

    internal int Capacity => buffer?.Length ?? 0;

    /// <summary>Accesses the whole storage, including the unused slots from index <see cref="size"/> on.</summary>
    public T this[int i]
    {
        get => buffer![i];
        set => buffer![i] = value;
    }

    /// <summary>Not a snapshot: elements added during the enumeration are included.</summary>
    public IEnumerator<T> GetEnumerator()
    {
        if (buffer == null)
            yield break;
        for (var i = 0; i < size; i++)
            yield return buffer[i];
    }

    public bool Contains(T item) => IndexOf(item) >= 0;

    public int IndexOf(T item) => size == 0 ? -1 : Array.IndexOf(buffer!, item, 0, size);

    public void Add(T item)
    {
        if (size == Capacity)
            AllocateMore();
        buffer![size++] = item;
    }

    public void AddRange(T[] items)
    {
        Reserve(items.Length);
        items.CopyTo(buffer!, size);
        size += items.Length;
    }

    public void AddRange(ClearableList<T> items)
    {
        var count = items.size;
        Reserve(count);
        if (count > 0)
            Array.Copy(items.buffer!, 0, buffer!, size, count);
        size += count;
    }

    /// <summary>Appends when <paramref name="index"/> lies outside the list.</summary>
    public void Insert(int index, T item)
    {
        if (index < 0 || index >= size)
        {
            Add(item);
            return;
        }
        if (size == Capacity)
            AllocateMore();
        Array.Copy(buffer!, index, buffer!, index + 1, size - index);
        buffer![index] = item;
        size++;
    }

    /// <summary>Keeps the storage and the references in it.</summary>
    public void Clear() => size = 0;

    public void Release()
    {
        buffer = null;
        size = 0;
    }

    /// <summary>Reduces the storage to the elements in use; removes it if the list is empty.</summary>
    public void Trim()
    {
        if (size == 0)
            buffer = null;
        else if (size < Capacity)
            Array.Resize(ref buffer, size);
    }

    /// <summary>
    /// Returns the list's own storage after trimming it; null for an empty list. Until the list replaces its storage, changes to the array also
    /// change the list, and vice versa.
    /// </summary>
    public T[]? ToArray()
    {
        Trim();
        return buffer;
    }

    private void AllocateMore() => Array.Resize(ref buffer, MathUtils.Max(2 * Capacity, SMALLEST_BUFFER));

    private void Reserve(int count)
    {
        if (buffer == null)
        {
            buffer = new T[MathUtils.Max(count, SMALLEST_BUFFER)];
            return;
        }

        var needed = size + count;
        if (needed <= buffer.Length)
            return;
        var capacity = MathUtils.Max(buffer.Length, 1);
        while (capacity < needed)
            capacity *= 2;
        Array.Resize(ref buffer, capacity);
    }

    /// <summary>Removes the first element equal to <paramref name="item"/>.</summary>
    public bool Remove(T item)
    {
        var index = IndexOf(item);
        RemoveAt(index);
        return index >= 0;
    }

    /// <summary>Does nothing for an index outside the list.</summary>
    public void RemoveAt(int index) => RemoveRange(index, 1);

    /// <summary>Does nothing if the range exceeds the list.</summary>
    public void RemoveRange(int index, int count)
    {
        var before = size;
        RemoveRangeNoOverwrite(index, count);
        if (size < before)
            Array.Clear(buffer!, size, before - size);
    }

    /// <summary>Like <see cref="RemoveRange"/>, but the freed slots keep their old values.</summary>
    public void RemoveRangeNoOverwrite(int index, int count)
    {
        if (index < 0 || count <= 0 || count > size - index)
            return;
        Array.Copy(buffer!, index + count, buffer!, index, size - index - count);
        size -= count;
    }

    /// <summary>Removes and returns the last element; returns the default value if the list is empty.</summary>
    public T? Pop() => size == 0 ? default : PopLast();

    /// <summary>Removes and returns the last element. The list must not be empty.</summary>
    public T PopLast()
    {
        var last = buffer![size - 1];
        buffer[--size] = default!;
        return last;
    }

    /// <summary>Returns a value greater than 0 if <paramref name="left"/> must come after <paramref name="right"/>.</summary>
    public delegate int CompareFunc(T left, T right);

    /// <summary>
    /// Sorts in place and keeps the order of equal elements. Takes linear time for sorted input and quadratic time in the worst case.
    /// </summary>
    public void Sort(CompareFunc comparer)
    {
        var last = size - 1;
        var start = 0;
        bool swapped;
        do
        {
            swapped = false;
            for (var i = start; i < last; i++)
            {
                if (comparer(buffer![i], buffer[i + 1]) > 0)
                {
                    (buffer[i], buffer[i + 1]) = (buffer[i + 1], buffer[i]);
                    swapped = true;
                }
                else if (!swapped)
                {
                    // The next pass can start just before the first swap of this one.
                    start = MathUtils.Max(i - 1, 0);
                }
            }
        }
        while (swapped);
    }
}
