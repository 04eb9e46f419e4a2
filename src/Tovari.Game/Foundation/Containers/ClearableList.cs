namespace Tovari;

/// <summary>
/// A growable list that keeps its storage when cleared. <see cref="Clear"/> only forgets the count, so the old
/// elements stay referenced until they are overwritten or <see cref="Release"/> is called.
/// </summary>
public partial class ClearableList<T>
{
    private const int SMALLEST_BUFFER = 32;

    private T[]? buffer;

    public int size { get; private set; }

    public ClearableList()
    {
    }

    public ClearableList(int startingSize) => buffer = new T[startingSize];

    internal int Capacity => buffer?.Length ?? 0;

    /// <summary>Reaches every slot of the storage, also those past <see cref="size"/>.</summary>
    public T this[int i]
    {
        get => buffer![i];
        set => buffer![i] = value;
    }

    /// <summary>Walks the live list: elements added during the walk are visited.</summary>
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

    /// <summary>Keeps the storage and what it references.</summary>
    public void Clear() => size = 0;

    public void Release()
    {
        buffer = null;
        size = 0;
    }

    /// <summary>Cuts the storage to the elements in use; an empty list has none.</summary>
    public void Trim()
    {
        if (size == 0)
            buffer = null;
        else if (size < Capacity)
            Array.Resize(ref buffer, size);
    }

    /// <summary>The list's own storage, trimmed, not a copy: null when empty, and shared until the list grows.</summary>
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
}
