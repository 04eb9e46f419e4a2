using System.Globalization;

namespace Tovari.Engine;

/// <summary>
/// A number over time, interpolated between keys. Each key is written as "time:value", for example "0:0 0.3:1.2 1:1". The transition to a key is
/// smooth by default, linear with "~" ("0:0 ~1:1") and a jump with "=" ("0:0 =1:1").
/// </summary>
public sealed class Curve
{
    private readonly Key[] keys;

    public Curve(params Key[] keys)
    {
        if (keys.Length == 0)
            throw new ArgumentException("A curve needs at least one key");
        this.keys = keys;
    }

    public enum KeyInterpolation : byte
    {
        Smooth,
        Linear,
        Jump,
    }

    public readonly record struct Key(float Time, float Value, KeyInterpolation Interpolation = KeyInterpolation.Smooth);

    public float Length => keys[^1].Time;

    public static Curve Parse(string text) => new(text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ParseKey).ToArray());

    /// <summary>Returns the value at a time. It is constant before the first key and after the last one.</summary>
    public float At(float time)
    {
        if (time <= keys[0].Time)
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            if (time < keys[i].Time)
                return Interpolate(keys[i - 1], keys[i], time);
        }
        return keys[^1].Value;
    }

    public override string ToString() => string.Join(' ', keys.Select(k =>
        string.Create(CultureInfo.InvariantCulture, $"{(k.Interpolation == KeyInterpolation.Linear ? "~" : k.Interpolation == KeyInterpolation.Jump ? "=" : "")}{k.Time}:{k.Value}")));

    /// <summary>Returns the interpolation for the prefix of a key: linear for "~", a jump for "=", otherwise smooth.</summary>
    internal static KeyInterpolation ParseInterpolation(string key)
        => key.StartsWith('~') ? KeyInterpolation.Linear : key.StartsWith('=') ? KeyInterpolation.Jump : KeyInterpolation.Smooth;

    private static float Interpolate(Key from, Key to, float time)
    {
        if (to.Interpolation == KeyInterpolation.Jump)
            return from.Value;
        var t = (time - from.Time) / (to.Time - from.Time);
        if (to.Interpolation == KeyInterpolation.Smooth)
            // The smoothstep function: starts and ends slowly.
            t = t * t * (3 - 2 * t);
        return from.Value + (to.Value - from.Value) * t;
    }

    private static Key ParseKey(string text)
    {
        var parts = text.TrimStart('~', '=').Split(':');
        return parts.Length == 2 && float.TryParse(parts[0], CultureInfo.InvariantCulture, out var time)
            && float.TryParse(parts[1], CultureInfo.InvariantCulture, out var value)
            ? new Key(time, value, ParseInterpolation(text))
            : throw new FormatException($"\"{text}\" isn't a key of the form \"time:value\"");
    }
}
