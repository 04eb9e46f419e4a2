namespace Tovari;

/// <summary>
/// Reads texts from lines of the form "key=value". If several lines have the same key, the first one counts. Lines without a key are ignored.
/// </summary>
public static class StringsReader
{
    public static Dictionary<string, string>? ReadStrings(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return null;
        var strings = new Dictionary<string, string>();
        foreach (var line in text.Split(["\r\n", "\n"], StringSplitOptions.None))
        {
            var end = line.IndexOf('=');
            if (end > 0)
                strings.TryAdd(line[..end], line[(end + 1)..]);
        }
        return strings;
    }
}
