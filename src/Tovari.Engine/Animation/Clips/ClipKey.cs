using System.Globalization;
using System.Text.RegularExpressions;

namespace Tovari.Engine;

/// <summary>A value in its written form and when it is reached.</summary>
internal readonly partial record struct ClipKey(float Time, string Text, Curve.Approach Approach)
{
    /// <summary>
    /// Keys are written as those of a <see cref="Curve"/>, with any value in place of the number; one with blanks stands
    /// in single quotes. A value alone holds from the beginning. Null when the text is neither.
    /// </summary>
    public static List<ClipKey>? ParseAll(string text)
    {
        if (!Pattern().IsMatch(text))
            return [new ClipKey(0, Unquote(text), Curve.Approach.Smooth)];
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
            keys.Add(new ClipKey(time, Unquote(match.Groups[3].Value), Curve.ApproachOf(match.Groups[1].Value)));
        }
        return end == text.Length ? keys : null;
    }

    private static string Unquote(string text) => text.Length > 1 && text[0] == '\'' && text[^1] == '\'' ? text[1..^1] : text;

    [GeneratedRegex(@"\G([~=]?)(\d*\.?\d+):('[^']*'|\S+)(?:\s+|$)")]
    private static partial Regex Pattern();
}
