using System.Collections;

namespace Tovari;

/// <summary>Starts before the first element, but <see cref="Reset"/> moves to the first element itself.</summary>
public class TwoWayListEnumerator<T>(IList<T> list) : ITwoWayEnumerator<T>
{
    /// <summary>A shared instance for empty sequences. Its <see cref="Index"/> can't be changed.</summary>
    public static readonly TwoWayListEnumerator<T> Empty = new(Array.Empty<T>());

    private IList<T> list = list;
    private int index = -1;

    public int Index
    {
        get => index;
        set
        {
            if (this != Empty)
                index = value;
        }
    }

    public int Count => list.Count;

    public T Current => list[index];

    object? IEnumerator.Current => Current;

    public T Get(int idx) => list[idx];

    public bool MoveNext()
    {
        if (index >= Count - 1)
            return false;
        index++;
        return true;
    }

    public bool MovePrevious()
    {
        if (index <= 0)
            return false;
        index--;
        return true;
    }

    public void Reset() => Index = 0;

    public void TrimToCurrent()
    {
        if (index + 1 >= Count)
            return;
        var kept = new T[index + 1];
        for (var i = 0; i < kept.Length; i++)
            kept[i] = list[i];
        list = kept;
    }

    public void Dispose()
    {
    }

    public override string ToString() => $"TwoWayListEnumerator<{typeof(T).Name}>" + list switch
    {
        T[] array => CommandUtils.ArrayToString(array),
        List<T> growable => CommandUtils.ListToString(growable),
        _ => $"(Count:{Count})",
    };
}

/// <summary>An enumerator that can also move backwards. Units follow their paths with it.</summary>
public interface ITwoWayEnumerator<T> : IEnumerator<T>
{
    bool MovePrevious();

    int Count { get; }

    /// <summary>Removes all elements after the current one.</summary>
    void TrimToCurrent();

    int Index { get; set; }

    T Get(int idx);
}
