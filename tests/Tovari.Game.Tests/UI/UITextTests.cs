/*
 * Searches the asset packs and the C# sources in the test output folder for mistakes in displayed
 * text: missing keys, a forbidden abbreviation and colours that are hard to read. Each test
 * collects the offenders and compares the joined list with an empty string, so a failure names
 * them.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace Tovari;

public sealed class UITextTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance per test, so the packs are opened for each test and closed by
    /// Dispose.
    /// </summary>
    private readonly List<AssetPack> packs =
        [.. Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "content"), "*.pack").Select(AssetPack.Open)];

    public void Dispose() => packs.ForEach(static pack => pack.Dispose());

    [Fact]
    public void Every_text_key_used_in_the_code_exists_in_the_table()
    {
        var pack = packs.Find(static pack => pack.Names.Contains("UI/Texts/ui_strings.csv"))!;
        var texts = UIStrings.Read("ui_strings", Encoding.UTF8.GetString(pack.Read("UI/Texts/ui_strings.csv")));
        // One call may hold several keys, as in Get(x ? "A" : "B"), so all captures of the group
        // are read, not just the last. A literal followed by + is skipped, because it is only part
        // of a key.
        var usedKeys = Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "src"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(static file => Regex.Matches(File.ReadAllText(file), """(?:GetUIString|UIStrings\.Get)\((?:(?:[^"(),;]|\(\))*"([A-Za-z0-9_]+)"(?!\s*\+))+"""))
            .SelectMany(static match => match.Groups[1].Captures).Select(static key => key.Value).Distinct();
        Assert.Equal("", string.Join(", ", usedKeys.Where(key => !texts.ContainsKey(key))));
    }

    [Fact]
    public void Code_and_content_never_abbreviate_levels_as_Lv()
    {
        // The lookbehind spares identifiers such as MaxLv1. In code, a brace or quote may also
        // follow, which catches interpolated and concatenated levels.
        var code = Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "src"), "*.cs", SearchOption.AllDirectories)
            .Where(static file => Regex.IsMatch(File.ReadAllText(file), """(?<![A-Za-z_])L[vV]\.? ?[\d{"]""")).Select(Path.GetFileName);
        var content = packs.SelectMany(static pack => pack.Names
            .Where(name => Path.GetExtension(name) is ".prefab" or ".csv" or ".txt" && Regex.IsMatch(Encoding.UTF8.GetString(pack.Read(name)), @"(?<![A-Za-z_])L[vV]\.? ?\d")));
        Assert.Equal("", string.Join(", ", code.Concat(content)));
    }

    [Fact]
    public void Coloured_text_on_pages_has_sufficient_contrast()
    {
        var paper = GetLuminance("fbf1dc");
        var colors = packs.SelectMany(static pack => pack.Names.Where(static name => name.StartsWith("UI/Pages/", StringComparison.Ordinal))
            .SelectMany(name => Regex.Matches(Encoding.UTF8.GetString(pack.Read(name)), @"\[([0-9a-f]{6})\]"))).Select(static match => match.Groups[1].Value).Distinct().ToList();
        // Without any match, the contrast check below would pass without testing a colour.
        Assert.NotEmpty(colors);
        // Accessibility guidelines require this contrast for small text.
        Assert.Equal("", string.Join(", ", colors.Where(color => (paper + 0.05) / (GetLuminance(color) + 0.05) < 4.5)));

        static double GetLuminance(string color)
        {
            Assert.True(Color.TryParse(color, out var it));
            // Channels are made linear with an exponent of 2.2 before they are weighted.
            return 0.2126 * Math.Pow(it.R, 2.2) + 0.7152 * Math.Pow(it.G, 2.2) + 0.0722 * Math.Pow(it.B, 2.2);
        }
    }
}
