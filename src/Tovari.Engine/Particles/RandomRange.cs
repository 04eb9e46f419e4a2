using System.Globalization;

namespace Tovari.Engine;

/// <summary>The limits of a random value. Written as "0.5,2", or as one number for both.</summary>
public readonly record struct RandomRange(float Min, float Max)
{
    public static implicit operator RandomRange(float both) => new(both, both);

    public static RandomRange Parse(string text)
    {
        var parts = text.Split(',');
        if (parts.Length > 2 || !float.TryParse(parts[0], CultureInfo.InvariantCulture, out var min)
            || !float.TryParse(parts[^1], CultureInfo.InvariantCulture, out var max))
            throw new FormatException($"\"{text}\" isn't a range of the form \"min,max\"");
        return new RandomRange(min, max);
    }
}
