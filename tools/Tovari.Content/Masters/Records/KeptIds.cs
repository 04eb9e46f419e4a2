/*
 * Compares lists of ids with the loaded masters and reports the ids that no longer exist. It
 * stores nothing, and the masters named in ExistenceChecks must be loaded before its entries are
 * read.
 */
namespace Tovari.Content;

/// <summary>Checks that the listed ids still exist, because players can have them in their saved data.</summary>
internal sealed class KeptIds() : MasterReader(nameof(KeptIds))
{
    private static readonly Dictionary<string, Predicate<int>> ExistenceChecks = new()
    {
        [nameof(CardType)] = Master<CardType>.Exists,
        [nameof(MapElementMaster)] = Master<MapElementMaster>.Exists,
        [nameof(QuestConditionMaster)] = Master<QuestConditionMaster>.Exists,
    };

    public override void Clear()
    {
    }

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
    {
        var name = entry.Require<string>("Masters") ?? "";
        if (!ExistenceChecks.TryGetValue(name, out var exists))
            entry.Report("Masters", $"Can't check the ids of {name}, only of CardType, MapElementMaster and QuestConditionMaster");
        // For an unknown name, exists is null and the comparison with false fails, so only the
        // name is reported and not each id.
        foreach (var id in entry.Read<int[]>("Ids", []).Where(id => exists?.Invoke(id) == false))
            entry.Report("Ids", $"{name} {id} was removed, but players can have it in their saved data. Restore it.");
    }
}
