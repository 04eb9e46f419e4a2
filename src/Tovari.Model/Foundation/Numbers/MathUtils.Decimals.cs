using System.Globalization;

namespace Tovari;

public static partial class MathUtils
{
    /// <summary>The digits after the point, without the zeros at the end.</summary>
    public static int GetDecimalPartLength(decimal value)
    {
        var text = value.ToString(CultureInfo.InvariantCulture).TrimEnd('0');
        var point = text.IndexOf('.');
        return point < 0 ? 0 : text.Length - point - 1;
    }

    /// <summary>
    /// Where the number begins, seen from its point: minus the zeros after the point for a fraction,
    /// the length of the whole text from 1 on. The sign doesn't count.
    /// </summary>
    public static int GetDistanceFromDot(decimal value)
    {
        var size = Math.Abs(value);
        var text = size.ToString(CultureInfo.InvariantCulture);
        if (size >= 1)
            return text.Length;

        var zeros = 0;
        foreach (var c in text)
        {
            if (c is not ('0' or '.'))
                break;
            zeros = c == '.' ? 0 : zeros + 1;
        }
        return -zeros;
    }
}
