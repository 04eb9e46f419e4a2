using System.Security.Cryptography;

namespace Tovari.Engine;

/// <summary>
/// Names all packs of a folder with their checksums, in a file beside them. Without it a program would first miss a pack, or find
/// it damaged, in the middle of the game.
/// </summary>
public static class AssetPackList
{
    private const string Filename = "packs.list";

    public static void Write(string folder)
        => File.WriteAllLines(Path.Combine(folder, Filename), Directory.GetFiles(folder, "*.pack").Order(StringComparer.Ordinal).Select(Describe));

    /// <returns>What is missing or isn't as it was written; null for a folder that is whole.</returns>
    public static string? FindFault(string folder)
    {
        var list = Path.Combine(folder, Filename);
        return File.Exists(list)
            ? File.ReadAllLines(list).AsParallel().AsOrdered().FirstOrDefault(line => !IsWhole(folder, line))?.Split(' ')[^1]
            : Filename;
    }

    private static bool IsWhole(string folder, string line)
    {
        var file = Path.Combine(folder, Path.GetFileName(line.Split(' ')[^1]));
        return File.Exists(file) && Describe(file) == line;
    }

    private static string Describe(string file)
    {
        using var stream = File.OpenRead(file);
        return $"{Convert.ToHexStringLower(SHA256.HashData(stream))} {Path.GetFileName(file)}";
    }
}
