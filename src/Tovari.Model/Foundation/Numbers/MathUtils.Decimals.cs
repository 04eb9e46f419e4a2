using System.Globalization;

namespace Tovari;

public static partial class MathUtils
{
    /// <summary>Returns the number of decimal places, without zeros at the end.</summary>
    public static int GetDecimalPartLength(decimal value)
    {
        var text = value.ToString(CultureInfo.InvariantCulture).TrimEnd('0');
        var point = text.IndexOf('.');
        return point < 0 ? 0 : text.Length - point - 1;
    }

    /// <summary>
    /// Ignores the sign. For numbers below 1, returns the number of zeros directly after the decimal point as a negative number, but −1 for 0. For
    /// others, returns the length of the number as text, including the decimal places.
    /// </summary>
    public static int GetDistanceFromDot(decimal value)
    {
        var absolute = Math.Abs(value);
        var text = absolute.ToString(CultureInfo.InvariantCulture);
        if (absolute >= 1)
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
