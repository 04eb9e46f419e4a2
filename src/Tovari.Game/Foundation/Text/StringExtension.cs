using System.Text;
using System.Text.RegularExpressions;

namespace Tovari;

/// <summary>Checks and cuts of texts that players type. Positions and lengths are UTF-16 units.</summary>
public static partial class StringExtension
{
    private const int MaxMessageLength = 140;

    public static char LastChar(this string s) => s.Length > 0 ? s[^1] : throw new Exception("Empty!");

    /// <summary>Lowers in place, for paths: never by the rules of the user's language.</summary>
    public static StringBuilder ToLower(this StringBuilder sb)
    {
        for (int i = 0, length = sb.Length; i < length; i++)
            sb[i] = char.ToLowerInvariant(sb[i]);
        return sb;
    }

    /// <summary>Pads to a width in columns, of which each character takes two.</summary>
    public static string PadLeftJapanese(this string s, int num, char c) => PadJapanese(s, num, c) + s;

    public static string PadRightJapanese(this string s, int num, char c) => s + PadJapanese(s, num, c);

    /// <summary>Cuts a message to the length that the server takes.</summary>
    public static string CleanUpString(this string str, bool needTrim)
    {
        if (needTrim)
            str = str.Trim();
        if (str.Length <= MaxMessageLength)
            return str;
        // Half a character would travel as a broken one.
        return str[..(char.IsHighSurrogate(str[MaxMessageLength - 1]) ? MaxMessageLength - 1 : MaxMessageLength)];
    }

    public static string RemoveSurrogate(this string self) => Surrogates().Replace(self, "");

    public static bool HasSurrogate(this string self) => Surrogates().IsMatch(self);

    public static string RemoveControl(this string self) => Controls().Replace(self, "");

    public static bool HasControl(this string self) => Controls().IsMatch(self);

    /// <summary>Nothing but blanks of any width. Tabs and line breaks are none.</summary>
    public static bool IsAllSpace(this string self) => Spaces().Replace(self, "").Length == 0;

    internal static string PadJapanese(string s, int num, char c) => new(c, Math.Max(0, num - 2 * s.Length));

    [GeneratedRegex(@"\p{Cs}")]
    private static partial Regex Surrogates();

    [GeneratedRegex(@"\p{Cc}")]
    private static partial Regex Controls();

    [GeneratedRegex(@"\p{Zs}")]
    private static partial Regex Spaces();
}
