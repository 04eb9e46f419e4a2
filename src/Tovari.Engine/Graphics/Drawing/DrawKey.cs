using System.Runtime.CompilerServices;

namespace Tovari.Engine;

/// <summary>
/// Where something stands in the order of drawing: sorting layer, order, panel depth, panel, widget depth, distance
/// (far first). What is equal in all of them keeps the order of creation. Lower keys are drawn first and lie behind.
/// </summary>
public readonly record struct DrawKey : IComparable<DrawKey>
{
    // Layer 8 bits, order 16, panel depth 20, panel 28, widget depth 24, distance 32.
    private readonly ulong high;
    private readonly ulong low;

    private DrawKey(ulong high, ulong low) => (this.high, this.low) = (high, low);

    internal ulong High => high;

    internal ulong Low => low;

    /// <summary>For what belongs to no panel. The order is cut to 16 bits with sign.</summary>
    public static DrawKey Of(int sortingLayer, int order) => Of(sortingLayer, order, 0, 0, 0);

    /// <summary>
    /// For a widget. Panels of one depth go by their ids, which rise with creation; 0 lets the widgets of such panels
    /// mix by their own depths.
    /// </summary>
    public static DrawKey Of(int sortingLayer, int order, int panelDepth, long panelId, int widgetDepth)
    {
        var panel = (ulong)panelId & (1 << 28) - 1;
        return new DrawKey(
            (ulong)SortingLayers.PlaceOf(sortingLayer) << 56 | Signed(order, 16) << 40 | Signed(panelDepth, 20) << 20 | panel >> 8,
            panel << 56 | Signed(widgetDepth, 24) << 32);
    }

    public int CompareTo(DrawKey other) => high != other.high ? high.CompareTo(other.high) : low.CompareTo(other.low);

    /// <summary>The same place at that distance along the camera's view.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal DrawKey At(float distance)
    {
        // Floats compare like integers once negative ones are turned round; far must come first, hence the last step.
        var bits = BitConverter.SingleToInt32Bits(distance);
        var rising = (uint)(bits ^ bits >> 31 & int.MaxValue) ^ 0x80000000;
        return new DrawKey(high, low | ~rising);
    }

    private static ulong Signed(int value, int bits)
    {
        var half = 1 << bits - 1;
        return (ulong)(Math.Clamp(value, -half, half - 1) + half);
    }
}
