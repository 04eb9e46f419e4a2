/*
 * Compares the game's sources in the folder "src" with the asset packs in "content", to find
 * objects and texts that the code asks for but the content lacks. ScreenSources and a regular
 * expression find what is asked for; GetNames and UIStrings.Read find what exists. The packs are
 * opened anew for each test, because xUnit creates an instance per test, and Dispose closes them.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace Tovari;

public sealed class ScreenTests : IDisposable
{
    private readonly List<AssetPack> packs =
        [.. Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "content"), "*.pack").Select(AssetPack.Open)];

    private readonly Dictionary<string, string[]> known = [];

    public void Dispose() => packs.ForEach(static pack => pack.Dispose());

    [Fact]
    public void Every_object_that_a_screen_names_is_in_its_templates()
    {
        // Windows get theirs from the framework.
        string[] frames = [.. GetNames("UI/Prefabs/VKUIBase/"), .. GetNames("LocalData/UI/Prefabs/PopupWindow/")];
        // The dot added to a path keeps "UI/Shop" from also matching "UI/ShopItem.prefab". The
        // misses are joined into one message, so a single run shows them all.
        var missing = string.Join("\n",
            from needed in new ScreenSources(Path.Combine(AppContext.BaseDirectory, "src")).GetNames()
            let templates = needed.Templates.Select(path => GetNames(path + ".")).ToArray()
            // A screen that isn't drawn yet can't lack anything.
            where templates.All(static names => names.Length > 0)
            where !templates.SelectMany(static names => names).Concat(frames).Any(name => Matches(name, needed.Name))
            select $"{needed.Screen} needs \"{needed.Name}\", which is in none of: {string.Join(", ", needed.Templates)}");
        Assert.True(missing.Length == 0, missing);
    }

    [Fact]
    public void Every_text_that_the_game_asks_for_is_in_the_table()
    {
        var pack = packs.Find(static pack => pack.Names.Contains("UI/Texts/ui_strings.csv"))!;
        var texts = UIStrings.Read("ui_strings", Encoding.UTF8.GetString(pack.Read("UI/Texts/ui_strings.csv")));
        // Sees only literal keys directly followed by a comma or a closing bracket; a key put
        // together at run time is passed over.
        var asked = Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "src"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(static file => Regex.Matches(File.ReadAllText(file), """(?:GetUIString|\bText)\("([A-Z0-9_]+)"[,)]"""))
            .Select(static match => match.Groups[1].Value).Distinct();
        Assert.Equal("", string.Join(", ", asked.Where(key => !texts.ContainsKey(key))));
    }

    private static bool Matches(string name, string needed) => needed.EndsWith('*') ? name.StartsWith(needed[..^1]) : name == needed;

    /// <summary>
    /// Lists the element and its descendants. A child whose element name, not its "name" attribute,
    /// begins with "_" is left out with everything below it.
    /// </summary>
    private static IEnumerable<string> GetNames(SourceElement element)
        => element.Children.Where(static child => !child.Name.StartsWith('_')).SelectMany(GetNames).Prepend(element["name"] ?? element.Name);

    /// <summary>Of all objects in the templates whose path begins so.</summary>
    private string[] GetNames(string path)
    {
        // Screens can share templates, so each path is searched in the packs only once; an empty
        // result is kept as well.
        if (known.TryGetValue(path, out var names))
            return names;
        var templates =
            from pack in packs
            from file in pack.Names
            where file.StartsWith(path, StringComparison.OrdinalIgnoreCase) && file.EndsWith(".prefab")
            from name in GetNames(SourceFormat.FromBytes(pack.Read(file)))
            select name;
        known.Add(path, names = [.. templates]);
        return names;
    }
}
