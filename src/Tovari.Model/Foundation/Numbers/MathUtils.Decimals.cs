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
    /// Returns the length of the number as text without its sign, for example 4 for 12.5. Between −1 and 1, returns minus the number of zeros
    /// directly after the decimal point, for example −2 for 0.001. Returns −1 for 0.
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
