namespace Tovari;

/// <summary>Reads and writes lists of master records: the number of records, then the length and the bytes of each.</summary>
internal static class MasterRecordSerializer
{
    /// <param name="header">Numbers to write between the count and the records.</param>
    public static byte[] Write(IEnumerable<Table> records, params ReadOnlySpan<int> header)
    {
        var all = records.ToArray();
        var message = new MemoryStream();
        SerializeUtils.WriteVarInt(message, all.Length);
        foreach (var number in header)
            SerializeUtils.WriteVarInt(message, number);
        foreach (var record in all)
        {
            var bytes = record.GetRecord();
            SerializeUtils.WriteVarInt(message, bytes.Length);
            message.Write(bytes);
        }
        return message.ToArray();
    }

    public static Dictionary<int, T> Read<T>(byte[] message) where T : class
    {
        var records = new Dictionary<int, T>();
        Read<T>(message, records.AddMaster);
        return records;
    }

    /// <param name="add">Called with each record and its id.</param>
    /// <param name="header">Filled with the numbers between the count and the records.</param>
    public static void Read<T>(byte[] message, Action<int, T> add, params Span<int> header) where T : class
    {
        var stream = new MemoryStream(message);
        var count = SerializeUtils.ReadVarInt(stream);
        foreach (ref var number in header)
            number = SerializeUtils.ReadVarInt(stream);
        for (var i = 0; i < count; i++)
        {
            var record = Reader<T>.Open(new ByteBuffer(ReadRecord(stream)));
            add(Reader<T>.GetId(record), record);
        }
        // If a damaged count is too low, more records follow. They must not be ignored without an error.
        if (stream.Position < stream.Length)
            throw new InvalidDataException($"Problem reading master! {stream.Length - stream.Position} bytes follow the last record");
    }

    public static void AddMaster<T>(this Dictionary<int, T> records, int id, T record)
    {
        if (!records.TryAdd(id, record))
            throw new ArgumentException($"Is already exist id: {id} elem: {record} / old: {records[id]}");
    }

    private static byte[] ReadRecord(MemoryStream stream)
    {
        var length = SerializeUtils.ReadVarInt(stream);
        var remaining = stream.Length - stream.Position;
        if (length < 0 || length > remaining)
            throw new InvalidDataException($"Problem reading master! Incorrect length, expected {length}, read {remaining} instead");
        var record = new byte[length];
        stream.ReadExactly(record);
        return record;
    }

    /// <summary>Calls members that only work for table types. Uses reflection, because the compiler doesn't know that T is one.</summary>
    private static class Reader<T>
    {
        // In spite of its name, GetRootAsCardType opens records of all table types.
        public static readonly Func<ByteBuffer, T> Open =
            typeof(Table).GetMethod(nameof(Table.GetRootAsCardType), [typeof(ByteBuffer)])!
                .MakeGenericMethod(typeof(T)).CreateDelegate<Func<ByteBuffer, T>>();

        public static readonly Func<T, int> GetId =
            typeof(T).GetProperty(nameof(CardType.Id))!.GetMethod!.CreateDelegate<Func<T, int>>();
    }
}
