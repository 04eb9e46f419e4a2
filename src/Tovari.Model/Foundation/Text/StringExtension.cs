using System.Text;
using System.Text.RegularExpressions;

namespace Tovari;

/// <summary>Checks and changes texts. Positions and lengths count UTF-16 code units.</summary>
public static partial class StringExtension
{
    private const int MaxMessageLength = 140;

    private static readonly Regex[] PairedTagRegexes =
    [
        .. new[] { @"\[b\](.*)\[\/b\]", @"\[i\](.*)\[\/i\]", @"\[u\](.*)\[\/u\]", @"\[s\](.*)\[\/s\]", @"\[sub\](.*)\[\/sub\]",
                @"\[sup\](.*)\[\/sup\]", @"\[url=.*?\](.*)\[\/url\]", @"\[[0-9a-f]{6}\](.*)\[\-\]" }
            .Select(p => new Regex(p, RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)),
    ];

    public static char LastChar(this string s) => s.Length > 0 ? s[^1] : throw new Exception("Empty!");

    /// <summary>Changes the text in place, independently of the user's language.</summary>
    public static StringBuilder ToLower(this StringBuilder sb)
    {
        for (int i = 0, length = sb.Length; i < length; i++)
            sb[i] = char.ToLowerInvariant(sb[i]);
        return sb;
    }

    /// <summary>Pads to a width in columns. Each character of the text counts as two columns.</summary>
    public static string PadLeftJapanese(this string s, int num, char c) => PadJapanese(s, num, c) + s;

    public static string PadRightJapanese(this string s, int num, char c) => s + PadJapanese(s, num, c);

    /// <summary>Shortens a message to the maximum length.</summary>
    public static string CleanUpString(this string str, bool needTrim)
    {
        if (needTrim)
            str = str.Trim();
        if (str.Length <= MaxMessageLength)
            return str;
        // A surrogate pair must not be cut in half, because the result would be an invalid character.
        return str[..(char.IsHighSurrogate(str[MaxMessageLength - 1]) ? MaxMessageLength - 1 : MaxMessageLength)];
    }

    /// <summary>Replaces full-width digits, which Japanese input methods produce, by ASCII digits.</summary>
    public static string ConvertDigitsToAscii(this string self)
        => string.Concat(self.Select(static sign => sign is >= '０' and <= '９' ? (char)(sign - '０' + '0') : sign));

    public static string RemoveSurrogate(this string self) => SurrogateRegex().Replace(self, "");

    public static bool HasSurrogate(this string self) => SurrogateRegex().IsMatch(self);

    public static string RemoveControl(this string self) => ControlCharacterRegex().Replace(self, "");

    public static bool HasControl(this string self) => ControlCharacterRegex().IsMatch(self);

    /// <summary>Returns whether the text is empty or contains only spaces, including full-width ones. Tabs and line breaks aren't spaces.</summary>
    public static bool IsAllSpace(this string self) => SpaceRegex().Replace(self, "").Length == 0;

    internal static string PadJapanese(string s, int num, char c) => new(c, Math.Max(0, num - 2 * s.Length));

    [GeneratedRegex(@"\p{Cs}")]
    private static partial Regex SurrogateRegex();

    [GeneratedRegex(@"\p{Cc}")]
    private static partial Regex ControlCharacterRegex();

    [GeneratedRegex(@"\p{Zs}")]
    private static partial Regex SpaceRegex();

    /// <summary>Returns a part of the text with up to <paramref name="count"/> visible characters. Tags in brackets don't count.</summary>
    public static string IgnoreBBCodeSubString(this string s, int startIndex, int count)
        => s.Substring(startIndex, s.IgnoreBBCodeSubStringLength(startIndex, count));

    public static int IgnoreBBCodeSubStringLength(this string s, int startIndex, int count)
    {
        var position = startIndex;
        for (var visible = 0; visible < count && position < s.Length;)
        {
            if (s[position] == '[')
            {
                position = GetIndexAfterClosingBracket(s, position);
                continue;
            }
            visible++;
            position++;
        }
        return position - startIndex;
    }

    /// <summary>Moves an index from a tag's bracket to the text after or before the tag. Returns false if it doesn't point to a bracket.</summary>
    public static bool TryIgnoreBBCodeIndex(this string s, ref int index, bool moveToAfterIndex)
    {
        if (!IsBracket(s[index]))
            return false;
        index = moveToAfterIndex ? s.GetAfterBBCodeIndex(index) : s.GetBeforeBBCodeIndex(index);
        return true;
    }

    /// <summary>Returns the first position after the tags at the index; the length of the text if it ends with them.</summary>
    public static int GetAfterBBCodeIndex(this string s, int index)
    {
        if (!IsBracket(s[index]))
            return index;
        do
            index = GetIndexAfterClosingBracket(s, index);
        while (index < s.Length && s[index] == '[');
        return index;
    }

    /// <summary>Returns the last position before the tags at the index; −1 if the text begins with them.</summary>
    public static int GetBeforeBBCodeIndex(this string s, int index)
    {
        if (!IsBracket(s[index]))
            return index;
        do
            index = s.LastIndexOf('[', index) - 1;
        while (index >= 0 && s[index] == ']');
        return Math.Max(index, -1);
    }

    /// <summary>Removes tags such as [b], [url=…] and [ff0000] from the text, also those that only form when others are removed.</summary>
    public static string RemoveBBCode(this string self)
    {
        string before;
        do
        {
            before = self;
            foreach (var pair in PairedTagRegexes)
                self = pair.Replace(self, "$1");
            self = SingleTagRegex().Replace(self, "");
        }
        while (self.Length < before.Length);
        return self;
    }

    private static bool IsBracket(char c) => c is '[' or ']';

    private static int GetIndexAfterClosingBracket(string s, int index)
    {
        var closing = s.IndexOf(']', index);
        return closing < 0 ? s.Length : closing + 1;
    }

    [GeneratedRegex(@"\[(?:/?(?:b|i|u|s|sub|sup)|url=.*?|/url|[0-9a-f]{6}|-)\]")]
    private static partial Regex SingleTagRegex();
}
