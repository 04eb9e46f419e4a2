namespace Tovari;

public static partial class UIUtils
{
    /// <summary>The interface's text for the key; null for an unknown one.</summary>
    public static string? GetUIString(string key, params object[] args) => throw new NotImplementedException();
}
