namespace Tovari;

/// <summary>Converts tables to and from JSON. Can only read the types that are registered in <see cref="TableIndex"/>.</summary>
public class TableSerializer : RecordConverter<Table>
{
    protected override ReadOnlySpan<byte> GetRecord(Table value) => value.GetRecord();

    protected override object? Instantiate(ByteBuffer record) => TableIndex.Instantiate(record, null);
}

internal static class TableExtensions
{
    /// <summary>Returns the whole record. The table must be its root.</summary>
    public static ReadOnlySpan<byte> GetRecord(this Table table)
    {
        var buffer = table.bb;
        // The bytes don't contain the position of an inner table, so the reader would open the root instead.
        if (table.bb_pos != buffer.Position + buffer.GetInt(buffer.Position))
            throw new ArgumentException($"This {table.GetType().Name} is part of another record and can't be serialized separately");
        return buffer.ToArraySegment(buffer.Position, buffer.Length - buffer.Position);
    }
}

/// <summary>Opens serialized master records of the registered types.</summary>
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
    /// Returns the table at the root of the buffer, or null if its type isn't registered here. If <paramref name="id"/> is null, the record's
    /// own identifier is used.
    /// </summary>
    public static Table? Instantiate(ByteBuffer buff, string? id) =>
        dict.TryGetValue(id ?? buff.GetIdentifier(), out var create) ? create(buff) : null;

    private static void Add<T>(string id) where T : Table, new() => dict.Add(id, Create<T>);

    private static T Create<T>(ByteBuffer buff) where T : Table, new() => Table.GetRootAsCardType<T>(buff);
}
