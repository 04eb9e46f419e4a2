using System.Globalization;
using System.Text.RegularExpressions;

namespace Tovari.Engine;

/// <summary>A keyframe: a value, still as text, and the time at which it is reached.</summary>
internal readonly partial record struct ClipKey(float Time, string Text, Curve.KeyInterpolation Interpolation)
{
    /// <summary>
    /// Parses the format of <see cref="Curve"/>, but with values of any type in place of the numbers. Values with spaces are in single quotes. A text
    /// that doesn't begin with a key is a single value that always applies. Returns null if the keys are invalid or not in order.
    /// </summary>
    public static List<ClipKey>? ParseAll(string text)
    {
        if (!Pattern().IsMatch(text))
            return [new ClipKey(0, Unquote(text), Curve.KeyInterpolation.Smooth)];
        var keys = new List<ClipKey>();
        var end = 0;
        foreach (Match match in Pattern().Matches(text))
        {
            if (match.Index != end)
                return null;
            end = match.Index + match.Length;
            var time = float.Parse(match.Groups[2].Value, CultureInfo.InvariantCulture);
            if (keys.Count > 0 && time < keys[^1].Time)
                return null;
            keys.Add(new ClipKey(time, Unquote(match.Groups[3].Value), Curve.ParseInterpolation(match.Groups[1].Value)));
        }
        return end == text.Length ? keys : null;
    }

    private static string Unquote(string text) => text.Length > 1 && text[0] == '\'' && text[^1] == '\'' ? text[1..^1] : text;

    [GeneratedRegex(@"\G([~=]?)(\d*\.?\d+):('[^']*'|\S+)(?:\s+|$)")]
    private static partial Regex Pattern();
}
