namespace Tovari;

public partial class ClearableList<T>
{
    /// <summary>Removes the first element equal to <paramref name="item"/>.</summary>
    public bool Remove(T item)
    {
        var index = IndexOf(item);
        RemoveAt(index);
        return index >= 0;
    }

    /// <summary>Does nothing for an index outside the list.</summary>
    public void RemoveAt(int index) => RemoveRange(index, 1);

    /// <summary>Does nothing at all when the range passes the end.</summary>
    public void RemoveRange(int index, int count)
    {
        var before = size;
        RemoveRangeNoOverwrite(index, count);
        if (size < before)
            Array.Clear(buffer!, size, before - size);
    }

    /// <summary>As <see cref="RemoveRange"/>, but the vacated slots keep their old values.</summary>
    public void RemoveRangeNoOverwrite(int index, int count)
    {
        if (index < 0 || count <= 0 || count > size - index)
            return;
        Array.Copy(buffer!, index + count, buffer!, index, size - index - count);
        size -= count;
    }

    /// <summary>Takes the last element; the default value from an empty list.</summary>
    public T? Pop() => size == 0 ? default : PopLast();

    /// <summary>Takes the last element of a list that is not empty.</summary>
    public T PopLast()
    {
        var last = buffer![size - 1];
        buffer[--size] = default!;
        return last;
    }
}
