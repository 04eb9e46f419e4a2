namespace Tovari;

/// <summary>Reads the hints that are shown while the game loads. The file contains one per line.</summary>
public class HintsReader
{
    public const string HINTS_PATH = "LocalData/UI/Texts/hints";

    private readonly string[] hints = FileUtils.ReadText(FileUtils.TextAssetSource(HINTS_PATH)).Split('\n', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Doesn't use the random numbers of the battle, because hints have no effect on the game.</summary>
    public string GetRandomHint() => hints[Random.Shared.Next(hints.Length)];
}
