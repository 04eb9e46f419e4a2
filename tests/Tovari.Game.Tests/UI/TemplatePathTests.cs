using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;

namespace Tovari;

public partial class TemplatePathTests
{
    [Fact]
    public void Every_template_that_the_game_may_load_is_in_the_content()
    {
        var assets = Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "content"), "*.pack").SelectMany(GetAssetNames).ToArray();
        var missing = string.Join("\n",
            from file in Directory.GetFiles(AppContext.BaseDirectory, "Tovari.*.dll")
            where !file.EndsWith(".Tests.dll")
            from text in GetTextsInUse(file)
            where TemplatePathPattern().IsMatch(text) && !assets.Any(ToPattern(text).IsMatch)
            select text);
        Assert.True(missing.Length == 0, missing);
    }

    /// <summary>Excludes paths that end with a slash or an underscore, because they are completed at run time.</summary>
    [GeneratedRegex(@"^([^ .]+/Prefabs|Effects)/[^ .]*[^ ./_]$")]
    private static partial Regex TemplatePathPattern();

    /// <summary>Returns a pattern that matches all assets with this path or in this folder. Placeholders such as {0} match any name.</summary>
    private static Regex ToPattern(string path)
        => new("^" + Regex.Replace(Regex.Escape(path), @"\\\{\d[^}]*}", "[^/]+") + "[./]", RegexOptions.IgnoreCase);

    private static string[] GetAssetNames(string file)
    {
        using var pack = AssetPack.Open(file);
        return [.. pack.Names];
    }

    /// <summary>Returns the string literals in the code of an assembly. Constants are only included if the code uses them.</summary>
    private static IEnumerable<string> GetTextsInUse(string file)
    {
        using var assembly = new PEReader(File.OpenRead(file));
        var metadata = assembly.GetMetadataReader();
        for (var handle = metadata.GetNextHandle(default(UserStringHandle)); !handle.IsNil; handle = metadata.GetNextHandle(handle))
            yield return metadata.GetUserString(handle);
    }
}
