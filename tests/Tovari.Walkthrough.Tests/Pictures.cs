namespace Tovari.Walkthrough.Tests;

internal static class Pictures
{
    /// <summary>Where walks started by hand leave theirs as well: beside the folder of all built programs.</summary>
    public static string Folder { get; } = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "pictures"));
}
