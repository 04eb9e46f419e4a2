using System.Globalization;

namespace Tovari;

/// <summary>The timeline, where players write to each other.</summary>
public static class TimeLineUIAction
{
    private const int MaxLines = 5;

    /// <param name="reason">Empty for a message that has nothing to say, which nobody needs to be told.</param>
    public static bool IsValidTweet(string message, out string reason)
    {
        reason = "";
        if (string.IsNullOrWhiteSpace(message))
            return false;
        if (message.All(static letter => char.GetUnicodeCategory(letter) == UnicodeCategory.SpaceSeparator))
            reason = "すべて空白にすることはできません";
        else if (message.Count(static letter => letter == '\n') >= MaxLines)
            reason = $"改行は{MaxLines}行以下にしてください";
        return reason.Length == 0;
    }
}
