using SkiaSharp;

namespace Tovari.Engine;

/// <summary>
/// The fonts of the machine. Searches the font folders for families that Skia doesn't find. On Linux, Skia finds none, because this build doesn't use
/// the system's font service. Opens only the files that a search needs.
/// </summary>
internal static class InstalledFonts
{
    private const int MaxFacesPerFile = 32;

    /// <summary>Maximum number of files that are searched for one family. Each of its styles can be in a separate file.</summary>
    private const int MaxFilesPerFamily = 10;

    private static readonly Lock Gate = new();
    private static readonly Dictionary<string, FontFace[]> FacesByFile = [];
    private static string[]? files;

    /// <summary>Returns the family's face whose weight is nearest to bold or regular, or null if there is none.</summary>
    public static FontFace? Find(string family, bool bold)
    {
        lock (Gate)
        {
            if (!OperatingSystem.IsLinux() && SystemFonts.Find(family, bold) is { } known)
                return known;
            var weight = bold ? FontFace.BoldWeight : FontFace.RegularWeight;
            var faces = FindLikelyFiles(family).SelectMany(OpenFaces).Where(f => f.Family.Equals(family, StringComparison.OrdinalIgnoreCase) && !f.IsItalic);
            // After an exact match, the remaining files aren't opened: they can have many megabytes.
            return faces.FirstOrDefault(f => f.Weight == weight) ?? faces.MinBy(f => Math.Abs(f.Weight - weight));
        }
    }

    /// <summary>
    /// Returns a face that has all the characters, or null. Prefers the requested weight. On Windows and macOS, only the first character counts.
    /// </summary>
    public static FontFace? FindFaceWith(string characters, bool bold)
    {
        lock (Gate)
        {
            if (!OperatingSystem.IsLinux())
                return SystemFonts.FindFaceWith(characters, bold);
            FontFace? faceOfOtherWeight = null;
            foreach (var face in (files ??= ListFiles()).SelectMany(OpenFaces))
            {
                if (face.IsItalic || !face.HasCharacters(characters))
                    continue;
                if (face.IsBold == bold)
                    return face;
                faceOfOtherWeight ??= face;
            }
            return faceOfOtherWeight;
        }
    }

    /// <summary>
    /// Returns up to <see cref="MaxFilesPerFamily"/> files whose names begin like the family's name, longest match first, such as
    /// NotoSansCJK-Bold.ttc for "Noto Sans CJK JP". This avoids opening all files.
    /// </summary>
    private static IEnumerable<string> FindLikelyFiles(string family)
    {
        var name = Normalize(family);
        return (files ??= ListFiles())
            .Select(f => (File: f, Common: Normalize(Path.GetFileNameWithoutExtension(f)).AsSpan().CommonPrefixLength(name)))
            .Where(f => f.Common >= Math.Min(3, name.Length))
            .OrderByDescending(f => f.Common)
            .Take(MaxFilesPerFamily)
            .Select(f => f.File);
    }

    private static string Normalize(string name) => string.Concat(name.Where(char.IsAsciiLetterOrDigit)).ToLowerInvariant();

    private static FontFace[] OpenFaces(string file)
    {
        if (FacesByFile.TryGetValue(file, out var known))
            return known;
        var faces = new List<FontFace>();
        for (var i = 0; i < MaxFacesPerFile; i++)
        {
            var index = i;
            using var typeface = SKTypeface.FromFile(file, index);
            if (typeface == null)
                break;
            if (FontFace.HasOutlines(typeface))
                faces.Add(new FontFace(typeface, () => SKTypeface.FromFile(file, index)));
        }
        return FacesByFile[file] = faces.ToArray();
    }

    private static string[] ListFiles()
    {
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        return GetFontFolders()
            .Where(Directory.Exists)
            .SelectMany(f => Directory.EnumerateFiles(f, "*", options))
            .Where(f => Path.GetExtension(f).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc" or ".otc")
            .Distinct()
            .Order(StringComparer.Ordinal)
            .ToArray();
    }

    private static IEnumerable<string> GetFontFolders()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        var sharedDataFolders = Environment.GetEnvironmentVariable("XDG_DATA_DIRS") is { Length: > 0 } configuredFolders ? configuredFolders : "/usr/local/share:/usr/share";
        return
        [
            // Fonts that are installed with the game, for systems that lack them.
            Path.Combine(AppContext.BaseDirectory, "fonts"),
            Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "fonts"),
            Path.Combine(home, ".fonts"),
            .. sharedDataFolders.Split(':', StringSplitOptions.RemoveEmptyEntries).Select(f => Path.Combine(f, "fonts")),
            "/usr/share/fonts",
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
        ];
    }
}
