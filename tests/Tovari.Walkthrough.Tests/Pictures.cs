namespace Tovari.Walkthrough.Tests;

internal static class Pictures
{
    /// <summary>The folder for pictures. Walks that are started manually in the repository's folder use it by default, too.</summary>
    public static string Folder { get; } = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "pictures"));
}
