using System.Text.RegularExpressions;

namespace Tovari;

/// <summary>Walks over texts with tags of the labels: "[" up to the next "]" counts as invisible.</summary>
public static partial class StringExtension
{
    private static readonly Regex[] PairedTags =
    [
        .. new[] { @"\[b\](.*)\[\/b\]", @"\[i\](.*)\[\/i\]", @"\[u\](.*)\[\/u\]", @"\[s\](.*)\[\/s\]", @"\[sub\](.*)\[\/sub\]",
                @"\[sup\](.*)\[\/sup\]", @"\[url=.*?\](.*)\[\/url\]", @"\[[0-9a-f]{6}\](.*)\[\-\]" }
            .Select(p => new Regex(p, RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)),
    ];

    /// <summary>The part that shows so many characters, with the tags in between.</summary>
    public static string IgnoreBBCodeSubString(this string s, int startIndex, int count)
        => s.Substring(startIndex, s.IgnoreBBCodeSubStringLength(startIndex, count));

    public static int IgnoreBBCodeSubStringLength(this string s, int startIndex, int count)
    {
        var position = startIndex;
        for (var visible = 0; visible < count && position < s.Length;)
        {
            if (s[position] == '[')
            {
                position = AfterClosing(s, position);
                continue;
            }
            visible++;
            position++;
        }
        return position - startIndex;
    }

    /// <summary>Moves an index that stands on a tag off it; false when it stands on a character.</summary>
    public static bool TryIgnoreBBCodeIndex(this string s, ref int index, bool moveToAfterIndex)
    {
        if (!IsBracket(s[index]))
            return false;
        index = moveToAfterIndex ? s.GetAfterBBCodeIndex(index) : s.GetBeforeBBCodeIndex(index);
        return true;
    }

    /// <summary>The first position behind the run of tags; the length of the text when it ends with them.</summary>
    public static int GetAfterBBCodeIndex(this string s, int index)
    {
        if (!IsBracket(s[index]))
            return index;
        do
            index = AfterClosing(s, index);
        while (index < s.Length && s[index] == '[');
        return index;
    }

    /// <summary>The last position before the run of tags; −1 when the text begins with them.</summary>
    public static int GetBeforeBBCodeIndex(this string s, int index)
    {
        if (!IsBracket(s[index]))
            return index;
        do
            index = s.LastIndexOf('[', index) - 1;
        while (index >= 0 && s[index] == ']');
        return Math.Max(index, -1);
    }

    /// <summary>The text without tags, also without those that only show once others are gone.</summary>
    public static string RemoveBBCode(this string self)
    {
        string before;
        do
        {
            before = self;
            foreach (var pair in PairedTags)
                self = pair.Replace(self, "$1");
            self = SingleTags().Replace(self, "");
        }
        while (self.Length < before.Length);
        return self;
    }

    private static bool IsBracket(char c) => c is '[' or ']';

    private static int AfterClosing(string s, int index)
    {
        var closing = s.IndexOf(']', index);
        return closing < 0 ? s.Length : closing + 1;
    }

    [GeneratedRegex(@"\[(?:/?(?:b|i|u|s|sub|sup)|url=.*?|/url|[0-9a-f]{6}|-)\]")]
    private static partial Regex SingleTags();
}
