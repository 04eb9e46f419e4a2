namespace Tovari;

/// <summary>The master records of type T. Files contain them either as binary records or as a JSON dictionary.</summary>
public static class Master<T> where T : class
{
    // Masters that are tables have a member of the same name in the union. All others are stored as JSON.
    private static readonly MasterUnion union =
        typeof(T).IsSubclassOf(typeof(Table)) ? Enum.Parse<MasterUnion>(typeof(T).Name) : MasterUnion.NONE;

    private static readonly MasterTable<T> table = new(typeof(T).Name);

    public static Dictionary<int, T> Dictionary => table.Dictionary;

    public static T Get(int id) => table.Get(id);

    public static T? GetOrDefault(int id) => table.GetOrDefault(id);

    public static bool Exists(int id) => table.Exists(id);

    /// <inheritdoc cref="MasterTable{T}.GetList"/>
    public static List<T> GetList() => table.GetList();

    public static void Add(int id, T elem) => table.Add(id, elem);

    public static void ForceClearAll() => table.Replace([]);

    public static MasterUnion GetUnion() => union;

    public static void LoadDictionary(ObjectStream stream) => ReadDictionary(stream)();

    public static void SaveDictionary(ObjectStream stream)
    {
        if (union == MasterUnion.NONE)
            stream.Write(Dictionary);
        else
            stream.WriteArray(MasterRecordSerializer.Write(Dictionary.Values.Cast<Table>()));
        stream.Flush(true);
    }

    /// <summary>
    /// Reads the masters. They only replace the current ones when the returned action is called, so an error while reading changes nothing.
    /// </summary>
    internal static Action ReadDictionary(ObjectStream stream)
    {
        try
        {
            var records = union == MasterUnion.NONE ? ReadJson(stream) : MasterRecordSerializer.Read<T>(stream.ReadArray());
            return () => table.Replace(records);
        }
        catch (Exception error)
        {
            throw new InvalidDataException($"Error loading master for {typeof(T).Name}! {error.Message}", error);
        }
    }

    private static Dictionary<int, T> ReadJson(ObjectStream stream)
    {
        var records = stream.Read<Dictionary<int, T>>() ?? throw new InvalidDataException("The JSON data contains no records");
        foreach (var (id, record) in records)
        {
            if (record == null)
                throw new InvalidDataException($"The record {id} is null");
        }
        return records;
    }
}
