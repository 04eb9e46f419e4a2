using System.Collections;
using System.Numerics;

namespace Tovari;

/// <summary>
/// A set of grid cells with one bit per cell, so that path finders can quickly add and read many cells. The enumeration is in ascending order. Cells
/// can be added and removed during an enumeration, which ignores changes to cells that it has already passed.
/// </summary>
public class CellSet : IEnumerable<int>
{
    private ulong[] words = [];

    public int Count { get; private set; }

    public bool Contains(int cell) => (uint)(cell >> 6) < (uint)words.Length && (words[cell >> 6] & 1ul << cell) != 0;

    public void Add(int cell)
    {
        if (cell >> 6 >= words.Length)
            Array.Resize(ref words, Math.Max((cell >> 6) + 1, 2 * words.Length));
        ref var word = ref words[cell >> 6];
        if ((word & 1ul << cell) != 0)
            return;
        word |= 1ul << cell;
        Count++;
    }

    public void AddRange(ReadOnlySpan<int> cells)
    {
        foreach (var cell in cells)
            Add(cell);
    }

    public bool Remove(int cell)
    {
        if (!Contains(cell))
            return false;
        words[cell >> 6] &= ~(1ul << cell);
        Count--;
        return true;
    }

    public void Clear()
    {
        Array.Clear(words);
        Count = 0;
    }

    /// <summary>Returns the first cell of the set that has at least this index; −1 for none.</summary>
    public int GetFirstFrom(int cell)
    {
        for (var i = cell >> 6; i < words.Length; i++)
        {
            // In the first word, masks out the cells before the given one.
            var rest = i == cell >> 6 ? words[i] & ulong.MaxValue << cell : words[i];
            if (rest != 0)
                return (i << 6) + BitOperations.TrailingZeroCount(rest);
        }
        return -1;
    }

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<int> IEnumerable<int>.GetEnumerator()
    {
        foreach (var cell in this)
            yield return cell;
    }

    IEnumerator IEnumerable.GetEnumerator() => ((IEnumerable<int>)this).GetEnumerator();

    public struct Enumerator(CellSet cells)
    {
        public int Current { get; private set; } = -1;

        public bool MoveNext() => (Current = cells.GetFirstFrom(Current + 1)) >= 0;
    }
}
