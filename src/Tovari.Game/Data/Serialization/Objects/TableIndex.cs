namespace Tovari;

/// <summary>Opens the master records that travel on their own.</summary>
public static class TableIndex
{
    private static readonly Dictionary<string, Func<ByteBuffer, Table>> dict = [];

    static TableIndex()
    {
        Add<CardType>(CardType.GetIdentifier());
        Add<MapElementMaster>(MapElementMaster.GetIdentifier());
        Add<QuestConditionMaster>(QuestConditionMaster.GetIdentifier());
        Add<QuestMaster>(QuestMaster.GetIdentifier());
        Add<EvolutionMaterialType>(EvolutionMaterialType.GetIdentifier());
        Add<Stamp>(Stamp.GetIdentifier());
    }

    /// <summary>
    /// The table at the root of the buffer, or null when it is none of these. Without an <paramref name="id"/> the
    /// record's own identifier counts.
    /// </summary>
    public static Table? Instantiate(ByteBuffer buff, string? id) =>
        dict.TryGetValue(id ?? buff.GetIdentifier(), out var create) ? create(buff) : null;

    private static void Add<T>(string id) where T : Table, new() => dict.Add(id, Create<T>);

    private static T Create<T>(ByteBuffer buff) where T : Table, new() => Table.GetRootAsCardType<T>(buff);
}
