namespace Tovari;

public partial class ClearableList<T>
{
    /// <summary>Greater than 0 when <paramref name="left"/> must come after <paramref name="right"/>.</summary>
    public delegate int CompareFunc(T left, T right);

    /// <summary>Sorts in place and keeps equal elements in their order. Linear on sorted input, quadratic at worst.</summary>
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
                    // The next pass starts just before the first disorder of this one.
                    start = MathUtils.Max(i - 1, 0);
                }
            }
        }
        while (swapped);
    }
}
