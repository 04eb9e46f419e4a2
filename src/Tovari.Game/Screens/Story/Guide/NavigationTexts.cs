using Tovari.Engine;

namespace Tovari;

/// <summary>A sentence of the tutorial or of a stage's explanation, and how it is displayed.</summary>
/// <param name="Name">The speaker's name; null or empty if there is no speaker.</param>
/// <param name="Pattern">The speaker's facial expression; null or empty for the neutral one.</param>
/// <param name="IsUseBackScreen">Not used by the game.</param>
/// <param name="BlockInput">Whether the sentence waits for a tap. If not, it stays visible while the player acts.</param>
/// <param name="PickupObjectName">Not used by the game.</param>
public readonly record struct NavigationTextInfo(
    NavigationUIView.ViewPosition Position,
    string? Name,
    string? Pattern,
    string Text,
    bool IsUseBackScreen,
    bool BlockInput,
    bool DarkenBackScreen,
    string PickupObjectName);

/// <summary>The sentences of the tutorial by id, and the portraits of the speakers.</summary>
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

    /// <param name="FileName">The path below <see cref="NavigationUIView.IMAGE_ROOT_PATH"/>.</param>
    public readonly record struct ImageInfo(string Name, string Pattern, string FileName);

    /// <summary>Loaded on first use.</summary>
    public static NavigationTexts Instance => World.Current.State<NavigationTexts>();

    public static string GetKeyName(string? name, string? pattern) => $"{name}_{pattern}";

    /// <summary>Returns a sentence. For an unknown id, logs a warning and returns an empty sentence, which the tutorial skips.</summary>
    public NavigationTextInfo GetTextInfo(int id)
    {
        if (texts.TryGetValue(id, out var text))
            return text;
        LogService.LogWarning($"Tried to load NavigationText {id}, not found!");
        return new NavigationTextInfo(NavigationUIView.ViewPosition.LEFT, null, null, "", false, BlockInput: true, false, "");
    }

    /// <summary>Returns the file name of the portrait for the speaker and his expression; empty if there is none.</summary>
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

    /// <summary>
    /// Reads a table. If <paramref name="add"/> throws an exception, logs it and skips the line: the content builder rejects such lines, but
    /// downloaded content may still have some.
    /// </summary>
    private static void Read(string path, Action<CSVReader.CSVLine> add)
    {
        var table = Resources2.Load<TextAsset>(path, allowNull: false)!;
        foreach (var line in new CSVReader(path, table.Text, removeQuotation: false).Lines)
            Guard.Run(line, add);
        Resources2.Release(table);
    }
}
