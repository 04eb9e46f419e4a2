using Tovari.Engine;

namespace Tovari;

/// <summary>One sentence that a navigator says, and how.</summary>
/// <param name="Name">Who speaks.</param>
/// <param name="Pattern">The face that he makes; empty for the calm one.</param>
/// <param name="IsUseBackScreen">For writers' notes; no navigator looks at it.</param>
/// <param name="BlockInput">Waits for a tap. Otherwise the sentence stays while the player acts.</param>
/// <param name="PickupObjectName">For writers' notes; no navigator looks at it.</param>
public readonly record struct NavigationTextInfo(
    NavigationUIView.ViewPosition Position,
    string? Name,
    string? Pattern,
    string Text,
    bool IsUseBackScreen,
    bool BlockInput,
    bool DarkenBackScreen,
    string PickupObjectName);

/// <summary>All that navigators say, by its id, and the portraits of those who say it.</summary>
public class NavigationTexts
{
    public const string NAVIGATION_TEXTS = "UI/Texts/tutorial_navigation_texts.csv";
    public const string NAVIGATION_IMAGES = "UI/Texts/tutorial_navigation_images.csv";

    private readonly Dictionary<int, NavigationTextInfo> texts = [];
    private readonly Dictionary<string, ImageInfo> images = [];

    public NavigationTexts()
    {
        Read(NAVIGATION_IMAGES, line => AddImage(images, line));
        Read(NAVIGATION_TEXTS, line => AddText(texts, line));
    }

    /// <param name="FileName">Below <see cref="NavigationUIView.IMAGE_ROOT_PATH"/>.</param>
    public readonly record struct ImageInfo(string Name, string Pattern, string FileName);

    /// <summary>Read when it is first needed.</summary>
    public static NavigationTexts Instance => World.Current.State<NavigationTexts>();

    public static string GetKeyName(string? name, string? pattern) => $"{name}_{pattern}";

    /// <summary>For an unknown id an empty sentence that a tap leads on from, so that nobody waits for ever.</summary>
    public NavigationTextInfo GetTextInfo(int id)
    {
        if (texts.TryGetValue(id, out var text))
            return text;
        LogService.LogWarning($"Tried to load NavigationText {id}, not found!");
        return new NavigationTextInfo(NavigationUIView.ViewPosition.LEFT, null, null, "", false, BlockInput: true, false, "");
    }

    /// <summary>Empty for whoever has no portrait.</summary>
    public string GetImageFileName(NavigationTextInfo textInfo)
        => images.GetValueOrDefault(GetKeyName(textInfo.Name, textInfo.Pattern)).FileName ?? "";

    internal static void AddText(Dictionary<int, NavigationTextInfo> texts, CSVReader.CSVLine line)
    {
        if (!line.GetInt32("Id", out var id))
            return;
        var position = line.GetString("Position") switch
        {
            "R" => NavigationUIView.ViewPosition.RIGHT,
            "C" => NavigationUIView.ViewPosition.CHARA,
            _ => NavigationUIView.ViewPosition.LEFT,
        };
        texts[id] = new NavigationTextInfo(
            position, line.GetString("Name"), line.GetString("Pattern"), line.GetString("Text").Replace("\\n", "\n"),
            line.GetBool("UseBackScreen"), line.GetBool("BlockInput"), line.GetBool("DarkenBackScreen"), line.GetString("Pickup"));
    }

    internal static void AddImage(Dictionary<string, ImageInfo> images, CSVReader.CSVLine line)
    {
        var image = new ImageInfo(line.GetString("Name"), line.GetString("Pattern"), line.GetString("FileName"));
        if (image.Name.Length > 0)
            images[GetKeyName(image.Name, image.Pattern)] = image;
    }

    /// <summary>The builder finds every slip. What was downloaded may still have one: it costs its line, and the log tells.</summary>
    private static void Read(string path, Action<CSVReader.CSVLine> add)
    {
        var table = Resources2.Load<TextAsset>(path, allowNull: false)!;
        foreach (var line in new CSVReader(path, table.Text, removeQuotation: false).Lines)
            Guard.Run(line, add);
        Resources2.Release(table);
    }
}
