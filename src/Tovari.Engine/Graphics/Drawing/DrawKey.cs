using System.Runtime.CompilerServices;

namespace Tovari.Engine;

/// <summary>
/// A position in the drawing order. Keys are compared by sorting layer, order, panel depth, panel, widget depth and distance (far first). Lower keys
/// are drawn first, so they are behind the others. Objects with equal keys are drawn in the order of their creation.
/// </summary>
public readonly record struct DrawKey : IComparable<DrawKey>
{
    // From the highest bit to the lowest: sorting layer 8 bits, order 16, panel depth 20, panel id 28, widget depth 24, distance 32.
    private readonly ulong highBits;
    private readonly ulong lowBits;

    private DrawKey(ulong highBits, ulong lowBits) => (this.highBits, this.lowBits) = (highBits, lowBits);

    internal ulong HighBits => highBits;

    internal ulong LowBits => lowBits;

    /// <summary>For objects that aren't sorted among the widgets of a panel. The order is limited to a signed 16-bit number.</summary>
    public static DrawKey Create(int sortingLayer, int order) => Create(sortingLayer, order, 0, 0, 0);

    /// <summary>
    /// For widgets. Panels with the same depth are sorted by their ids, so older panels are drawn first. If the id 0 is passed for several panels
    /// with the same depth, their widgets are sorted together by their own depths.
    /// </summary>
    public static DrawKey Create(int sortingLayer, int order, int panelDepth, long panelId, int widgetDepth)
    {
        var panel = (ulong)panelId & (1 << 28) - 1;
        return new DrawKey(
            (ulong)SortingLayers.IndexOf(sortingLayer) << 56 | ToUnsignedBits(order, 16) << 40 | ToUnsignedBits(panelDepth, 20) << 20 | panel >> 8,
            panel << 56 | ToUnsignedBits(widgetDepth, 24) << 32);
    }

    public int CompareTo(DrawKey other) => highBits != other.highBits ? highBits.CompareTo(other.highBits) : lowBits.CompareTo(other.lowBits);

    /// <summary>Returns the key for an object at this distance along the camera's view.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal DrawKey At(float distance)
    {
        // Floats sort like signed integers if all bits of negative numbers except the sign are inverted. The last line inverts the result, because
        // far objects come first.
        var bits = BitConverter.SingleToInt32Bits(distance);
        var ascendingBits = (uint)(bits ^ bits >> 31 & int.MaxValue) ^ 0x80000000;
        return new DrawKey(highBits, lowBits | ~ascendingBits);
    }

    /// <summary>Limits a signed number to the range of the bits, and makes it unsigned without changing the order of numbers.</summary>
    private static ulong ToUnsignedBits(int value, int bits)
    {
        var half = 1 << bits - 1;
        return (ulong)(Math.Clamp(value, -half, half - 1) + half);
    }
}
