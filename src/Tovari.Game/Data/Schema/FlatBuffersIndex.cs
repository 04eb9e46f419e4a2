namespace Tovari;

/// <summary>
/// Turns a finished record back into the object that its identifier names. Only the classes entered here can be chosen
/// by a record from outside.
/// </summary>
public static partial class FlatBuffersIndex
{
    private static readonly Dictionary<string, Func<ByteBuffer, Func<Table, object>?, object>> dict = [];
    private static readonly Dictionary<string, Func<Table, object>> instantiateDict = [];

    static FlatBuffersIndex() => AddEntries();

    /// <summary>
    /// The object of the record at the buffer's position, or null when no class is entered for it. Without an
    /// <paramref name="id"/> the record's own identifier counts.
    /// </summary>
    public static object? Instantiate(ByteBuffer buff, string? id)
    {
        id ??= buff.GetIdentifier();
        return dict.TryGetValue(id, out var builder) ? builder(buff, instantiateDict.GetValueOrDefault(id)) : null;
    }

    public static void Add<T, U>(string id)
        where T : IFlatSerializable<U>, new()
        where U : Table, new() =>
        dict.Add(id, Create<T, U>);

    /// <summary>Enters a class whose objects a function makes, since the record decides on the subclass.</summary>
    public static void Add<T, U>(string id, Func<Table, object> instFunc)
        where T : IFlatSerializable<U>
        where U : Table, new()
    {
        dict.Add(id, CreateWithFunc<T, U>);
        instantiateDict.Add(id, instFunc);
    }

    public static object Create<T, U>(ByteBuffer buff, Func<Table, object>? instFunc)
        where T : IFlatSerializable<U>, new()
        where U : Table, new()
    {
        var obj = new T();
        obj.Deserialize(Table.GetRootAsCardType<U>(buff));
        return obj;
    }

    public static object CreateWithFunc<T, U>(ByteBuffer buff, Func<Table, object>? instFunc)
        where T : IFlatSerializable<U>
        where U : Table, new()
    {
        ArgumentNullException.ThrowIfNull(instFunc);
        var root = Table.GetRootAsCardType<U>(buff);
        if (instFunc(root) is not T obj)
            throw new InvalidDataException($"The record didn't become a {typeof(T).Name}.");
        obj.Deserialize(root);
        return obj;
    }
}
