namespace Tovari;

public static class StringListUtils
{
    /// <summary>The lines of a text, empty ones included.</summary>
    public static LinkedList<string> ToList(string str) => new(str.Split('\n'));

    public static string ToString(ICollection<string> list, bool isLine) => string.Join(isLine ? "\n" : "", list);
}
