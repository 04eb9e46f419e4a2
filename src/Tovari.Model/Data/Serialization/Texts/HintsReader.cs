namespace Tovari;

/// <summary>Reads a text file that contains one hint for players per line.</summary>
public class HintsReader
{
    public const string HINTS_PATH = "LocalData/UI/Texts/hints";

    private readonly string[] hints = FileUtils.DecodeUtf8(FileUtils.TextAssetSource(HINTS_PATH)).Split('\n', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Doesn't use the battle's random generator, because hints must not influence battles.</summary>
    public string GetRandomHint() => hints[Random.Shared.Next(hints.Length)];
}
