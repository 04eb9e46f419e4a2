using System.Collections;

namespace Tovari;

/// <summary>
/// The up to eight cells on the map that lie at the given distance from a cell, horizontally, vertically and diagonally. Ordered
/// column by column. <c>foreach</c> doesn't allocate memory.
/// </summary>
public readonly struct NeighborCells(int pos, int distance, int width, int height) : IEnumerable<int>
{
    public Enumerator GetEnumerator() => new(pos, distance, width, height);

    IEnumerator<int> IEnumerable<int>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator(int pos, int distance, int width, int height) : IEnumerator<int>
    {
        private const int CENTRE_INDEX = 4;

        private readonly int x = pos % width;
        private readonly int y = pos / width;
        private int step = -1;

        public int Current { get; private set; }

        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            while (++step < 9)
            {
                var cellX = x + (step / 3 - 1) * distance;
                var cellY = y + (step % 3 - 1) * distance;
                if (step == CENTRE_INDEX || (uint)cellX >= (uint)width || (uint)cellY >= (uint)height)
                    continue;
                Current = cellX + cellY * width;
                return true;
            }
            return false;
        }

        public void Reset() => step = -1;

        public readonly void Dispose()
        {
        }
    }
}

/// <summary>A step to a neighbouring cell.</summary>
public readonly struct NeighborDelta(int dx, int dy)
{
    public readonly int dx = dx;
    public readonly int dy = dy;
    /// <summary>Whether the step is diagonal.</summary>
    public readonly bool isSkew = dx != 0 && dy != 0;

    /// <summary>Clockwise from the upper left. The order affects which of several equally short paths a unit takes.</summary>
    internal static readonly NeighborDelta[] AllClockwise =
        [new(-1, -1), new(0, -1), new(1, -1), new(1, 0), new(1, 1), new(0, 1), new(-1, 1), new(-1, 0)];
}

[Flags]
public enum Direction4 : byte
{
    Up = 1,
    Right = 2,
    Down = 4,
    Left = 8,
}
