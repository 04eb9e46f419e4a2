namespace Tovari;

/// <summary>The hints shown while the game loads, one a line.</summary>
public class HintsReader
{
    public const string HINTS_PATH = "LocalData/UI/Texts/hints";

    private readonly string[] hints = FileUtils.ReadText(FileUtils.TextAssetSource(HINTS_PATH)).Split('\n', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Chance here decides on nothing, so it doesn't come from a battle's generator.</summary>
    public string GetRandomHint() => hints[Random.Shared.Next(hints.Length)];
}
