namespace Tovari;

/// <summary>Carries master records inside JSON.</summary>
public class TableSerializer : RecordConverter<Table>
{
    protected override ReadOnlySpan<byte> GetRecord(Table value) => value.GetRecord();

    protected override object? Instantiate(ByteBuffer record) => TableIndex.Instantiate(record, null);
}

internal static class TableExtensions
{
    /// <summary>The whole record that the table is the root of.</summary>
    public static ReadOnlySpan<byte> GetRecord(this Table table)
    {
        var buffer = table.bb;
        // The bytes of a record don't tell where an inner table begins: it would be read back as its root.
        if (table.bb_pos != buffer.Position + buffer.GetInt(buffer.Position))
            throw new ArgumentException($"This {table.GetType().Name} is a part of another record and can't travel alone");
        return buffer.ToArraySegment(buffer.Position, buffer.Length - buffer.Position);
    }
}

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
