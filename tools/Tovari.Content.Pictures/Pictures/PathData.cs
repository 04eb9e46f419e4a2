using System.Text.RegularExpressions;

namespace Tovari.Content;

/// <summary>Checks the path data of SVG files, which is the attribute "d" of paths.</summary>
internal static partial class PathData
{
    private const string Commands = "MZLHVCSQTA";

    /// <summary>How many numbers each command takes at a time.</summary>
    private static readonly int[] NumbersPerCommand = [2, 0, 2, 1, 1, 6, 4, 4, 2, 7];

    /// <summary>Returns a description of the first mistake, or null.</summary>
    public static string? FindMistake(string text)
    {
        var (command, count, at) = (-1, 0, 0);
        while (at < text.Length)
        {
            if (char.IsWhiteSpace(text[at]) || text[at] == ',')
            {
                at++;
                continue;
            }
            if (char.IsAsciiLetter(text[at]))
            {
                if (IsIncomplete(command, count))
                    break;
                (command, count) = (Commands.IndexOf(char.ToUpperInvariant(text[at])), 0);
                if (command < 0)
                    return $"There is no path command {text[at]}";
                at++;
                continue;
            }
            // The two flags of an arc are single digits: the next number can follow without a blank.
            var isArcFlag = command >= 0 && Commands[command] == 'A' && count % 7 is 3 or 4;
            var length = isArcFlag ? text[at] is '0' or '1' ? 1 : 0 : NumberPattern().Match(text, at).Length;
            if (length == 0 || command < 0 || NumbersPerCommand[command] == 0)
                return $"The path is invalid from \"{text[at..Math.Min(at + 12, text.Length)]}\" on";
            at += length;
            count++;
        }
        return IsIncomplete(command, count) ? $"The path's command {Commands[command]} takes {NumbersPerCommand[command]} numbers at a time, not {count}" : null;
    }

    /// <summary>Returns whether a path command has too few numbers. Each command except Z needs one or more complete sets.</summary>
    private static bool IsIncomplete(int command, int count)
        => command >= 0 && NumbersPerCommand[command] > 0 && (count == 0 || count % NumbersPerCommand[command] != 0);

    [GeneratedRegex(@"\G[+-]?(\d+\.?\d*|\.\d+)([eE][+-]?\d+)?")]
    private static partial Regex NumberPattern();
}
