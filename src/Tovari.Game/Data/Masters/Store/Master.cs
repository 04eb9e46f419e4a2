namespace Tovari;

/// <summary>
/// All master records of type T by id. They are complete before the first look-up, and from then on any thread may read
/// them: nothing changes until the whole file is loaded anew.
/// </summary>
public static class Master<T> where T : class
{
    private static readonly Lock masterLock = new();

    private static Dictionary<int, T> dictionary = [];
    private static List<T>? listCache;

    public static Dictionary<int, T> Dictionary => dictionary;

    // A table's member of the union has its name; everything else travels as JSON.
    private static readonly MasterUnion union =
        typeof(T).IsSubclassOf(typeof(Table)) ? Enum.Parse<MasterUnion>(typeof(T).Name) : MasterUnion.NONE;

    public static T Get(int id) => GetOrDefault(id) ?? throw new KeyNotFoundException($"There is no {typeof(T).Name} {id}");

    public static T? GetOrDefault(int id) => dictionary.GetValueOrDefault(id);

    public static bool Exists(int id) => dictionary.ContainsKey(id);

    /// <summary>In the order of the master file. The list belongs to the store: don't change it.</summary>
    public static List<T> GetList()
    {
        if (Volatile.Read(ref listCache) is { } known)
            return known;
        lock (masterLock)
            return listCache ??= [.. dictionary.Values];
    }

    public static void Add(int id, T elem)
    {
        lock (masterLock)
        {
            dictionary.AddMaster(id, elem);
            listCache = null;
        }
    }

    public static void ForceClearAll() => Replace([]);

    private static void Replace(Dictionary<int, T> records)
    {
        lock (masterLock)
        {
            dictionary = records;
            listCache = null;
        }
    }

    public static MasterUnion GetUnion() => union;

    public static void LoadDictionary(ObjectStream stream) => ReadDictionary(stream)();

    public static void SaveDictionary(ObjectStream stream)
    {
        if (union == MasterUnion.NONE)
            stream.Write(dictionary);
        else
            stream.WriteArray(MasterRecords.Write(dictionary.Values.Cast<Table>()));
        stream.Flush(true);
    }

    /// <summary>Reads the message and returns what puts it in force, so that a damaged file changes nothing.</summary>
    internal static Action ReadDictionary(ObjectStream stream)
    {
        try
        {
            var records = union == MasterUnion.NONE ? ReadJson(stream) : MasterRecords.Read<T>(stream.ReadArray());
            return () => Replace(records);
        }
        catch (Exception error)
        {
            throw new InvalidDataException($"Error loading master for {typeof(T).Name}! {error.Message}", error);
        }
    }

    private static Dictionary<int, T> ReadJson(ObjectStream stream)
    {
        var records = stream.Read<Dictionary<int, T>>() ?? throw new InvalidDataException("There are no records");
        foreach (var (id, record) in records)
        {
            if (record == null)
                throw new InvalidDataException($"The record {id} is empty");
        }
        return records;
    }
}
