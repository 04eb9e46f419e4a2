using System.Globalization;

namespace Tovari.Engine;

/// <summary>A colour over time, linearly interpolated between keys. Written as "0:ffcc00 0.5:ff6600 1:ff660000".</summary>
public sealed class Gradient
{
    private readonly (float Time, Color Color)[] keys;

    public Gradient(params (float Time, Color Color)[] keys)
    {
        if (keys.Length == 0)
            throw new ArgumentException("A gradient needs at least one key");
        this.keys = keys;
    }

    public static Gradient Parse(string text)
        => new([.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ParseKey)]);

    /// <summary>Returns the colour at a time. It is constant before the first key and after the last one.</summary>
    public Color At(float time)
    {
        if (time <= keys[0].Time)
            return keys[0].Color;
        for (var i = 1; i < keys.Length; i++)
        {
            var (to, from) = (keys[i], keys[i - 1]);
            if (time < to.Time)
                return Color.Lerp(from.Color, to.Color, (time - from.Time) / (to.Time - from.Time));
        }
        return keys[^1].Color;
    }

    private static (float Time, Color Color) ParseKey(string text)
    {
        var parts = text.Split(':');
        return parts.Length == 2 && float.TryParse(parts[0], CultureInfo.InvariantCulture, out var time) && ValueParser.TryParse<Color>(parts[1], out var color)
            ? (time, color)
            : throw new FormatException($"\"{text}\" isn't a key of the form \"time:colour\"");
    }
}
