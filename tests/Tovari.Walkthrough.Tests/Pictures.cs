namespace Tovari.Walkthrough.Tests;

internal static class Pictures
{
    /// <summary>The folder for pictures, which walks that are started manually use as well.</summary>
    public static string Folder { get; } = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "pictures"));
}
