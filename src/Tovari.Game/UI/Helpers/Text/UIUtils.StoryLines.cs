using Tovari.Engine;

namespace Tovari;

/// <summary>Breaks texts into lines by the rules of Japanese typesetting.</summary>
public static partial class UIUtils
{
    /// <summary>Characters that no line may end with.</summary>
    private const string JAPANESE_HYPHENATION_STRING_LAST = "（「『【";

    /// <summary>Characters that no line may begin with.</summary>
    private const string JAPANESE_HYPHENATION_STRING_FIRST = "、。）」』】ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶー々！？";

    /// <summary>
    /// Splits a text into lines of at most <paramref name="width"/> characters. To avoid a forbidden character at the start or end of a line, lines
    /// become shorter, never longer.
    /// </summary>
    /// <param name="ignoreBBCode">Whether tags in square brackets don't count as characters and are never split.</param>
    public static List<string> ConvertJapaneseStoryTextList(string message, int width, bool ignoreBBCode)
    {
        if (width < 2)
        {
            DebugLog.LogWarning("幅が小さすぎるので何もしません");
            return [message];
        }
        var lines = new List<string>();
        foreach (var paragraph in message.Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var indices = GetVisibleIndices(paragraph, ignoreBBCode);
            var (first, start) = (0, 0);
            while (indices.Count - first > width)
            {
                first += CountCharactersInLine(paragraph, indices, first, width);
                var end = indices[first - 1] + 1;
                lines.Add(paragraph[start..end]);
                start = end;
            }
            lines.Add(paragraph[start..]);
        }
        return lines.Count > 0 ? lines : [message];
    }

    /// <summary>Returns the highest number of characters after which the line may end. If it may not end anywhere, returns the full width.</summary>
    private static int CountCharactersInLine(string text, List<int> indices, int first, int width)
    {
        for (var count = width; count > 0; count--)
        {
            var (last, next) = (text[indices[first + count - 1]], text[indices[first + count]]);
            if (!JAPANESE_HYPHENATION_STRING_LAST.Contains(last) && !JAPANESE_HYPHENATION_STRING_FIRST.Contains(next))
                return count;
        }
        return width;
    }

    /// <summary>Returns the indices of the characters that count towards the width of a line.</summary>
    private static List<int> GetVisibleIndices(string text, bool ignoreBBCode)
    {
        var indices = new List<int>(text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            if (ignoreBBCode && text[i] == '[' && text.IndexOf(']', i) is >= 0 and var end)
                i = end;
            else
                indices.Add(i);
        }
        return indices;
    }
}
