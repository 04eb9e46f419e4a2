using System.Globalization;

namespace Tovari.Content;

/// <summary>
/// Reads the fields of a master sheet, to determine which pictures are needed. Doesn't check them, because mistakes are reported when the masters are
/// built.
/// </summary>
internal sealed class MasterAppearance(ContentFile file)
{
    internal const string Folder = "Masters/";

    /// <summary>The values of each field. Cards can have one value per stage of evolution.</summary>
    private readonly Dictionary<string, string[]> fields = file.ReadText().Split('\n')
        .Select(static line => line.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        .Where(static cells => cells.Length > 1)
        .DistinctBy(static cells => cells[0])
        .ToDictionary(static cells => cells[0], static cells => cells[1..]);

    public ContentFile File => file;

    public string Name => file.NameWithoutExtension;

    public string this[string field] => fields.GetValueOrDefault(field)?[0] ?? "";

    /// <summary>The stages of evolution that a card has: the last two digits of its ids.</summary>
    public IEnumerable<int> Stages => fields.GetValueOrDefault("Id", [])
        .Select(static id => int.TryParse(id, CultureInfo.InvariantCulture, out var number) ? number % 100 : 0)
        .Where(static stage => stage > 0);

    public static IEnumerable<MasterAppearance> FindCards(SourcePool pool) => FindSheets(pool, nameof(CardType));

    public static IEnumerable<MasterAppearance> FindGenerals(SourcePool pool) => FindSheets(pool, nameof(GeneralType));

    private static IEnumerable<MasterAppearance> FindSheets(SourcePool pool, string kind) => pool.RemainingFiles
        .Where(f => f.Folder == Folder + kind && f.Extension == ".csv")
        .Select(static f => new MasterAppearance(f));
}
