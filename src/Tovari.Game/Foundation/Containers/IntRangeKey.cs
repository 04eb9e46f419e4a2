/*
 * Holds an inclusive integer band that is compared by value: equality, hash code and order come
 * from the two bounds alone. Don't change a bound while the key is in a hashed or sorted
 * collection, or lookups may miss it. The constructor with bounds rejects high < low; the empty
 * one leaves 0..0.
 */
using System.Globalization;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>A band of integers, both bounds included, such as the ranks that win the same prize.</summary>
[JsonObject(MemberSerialization.Fields)]
[WireType]
public partial class IntRangeKey : IEquatable<IntRangeKey>, IComparable<IntRangeKey>
{
    public int low;
    public int high;

    public IntRangeKey()
    {
    }

    public IntRangeKey(int low, int high)
    {
        if (high < low)
            throw new ArgumentException(null);
        this.low = low;
        this.high = high;
    }

    /// <summary>
    /// Touching bounds count: 1..3 meets 3..5, but not 4..5.
    /// </summary>
    public bool IsOverlapped(IntRangeKey other) => low <= other.high && other.low <= high;

    public bool Equals(IntRangeKey? other) => other != null && low == other.low && high == other.high;

    public override bool Equals(object? obj) => Equals(obj as IntRangeKey);

    public int CompareTo(IntRangeKey? other)
    {
        ArgumentNullException.ThrowIfNull(other);
        return low == other.low ? high.CompareTo(other.high) : low.CompareTo(other.low);
    }

    public override int GetHashCode()
    {
        // 31L makes the sum a long, so extreme bounds can't overflow it.
        var mixed = 16337 + 31L * low + high;
        return (int)mixed ^ (int)(mixed >> 32);
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"IntRangeKey low={low} high={high}");
}
