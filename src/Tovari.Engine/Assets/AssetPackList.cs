using System.Security.Cryptography;

namespace Tovari.Engine;

/// <summary>
/// A file with the names and checksums of all packs in its folder. It lets a program find missing and damaged packs when it starts, instead of in the
/// middle of the game.
/// </summary>
public static class AssetPackList
{
    private const string Filename = "packs.list";

    public static void Write(string folder)
        => File.WriteAllLines(Path.Combine(folder, Filename), Directory.GetFiles(folder, "*.pack").Order(StringComparer.Ordinal).Select(CreateChecksumLine));

    /// <returns>The name of the first file that is missing or damaged; null if there is none.</returns>
    public static string? FindDamagedFile(string folder)
    {
        var list = Path.Combine(folder, Filename);
        return File.Exists(list)
            ? File.ReadAllLines(list).AsParallel().AsOrdered().FirstOrDefault(line => !IsUndamaged(folder, line))?.Split(' ')[^1]
            : Filename;
    }

    private static bool IsUndamaged(string folder, string line)
    {
        var file = Path.Combine(folder, Path.GetFileName(line.Split(' ')[^1]));
        return File.Exists(file) && CreateChecksumLine(file) == line;
    }

    private static string CreateChecksumLine(string file)
    {
        using var stream = File.OpenRead(file);
        return $"{Convert.ToHexStringLower(SHA256.HashData(stream))} {Path.GetFileName(file)}";
    }
}
