namespace Tovari;

/// <summary>
/// All master records of type T by id. They are complete before the first look-up, and from then on any thread may read
/// them: nothing changes until the whole file is loaded anew.
/// </summary>
public static partial class Master<T> where T : class
{
    private static readonly Lock masterLock = new();

    private static Dictionary<int, T> dictionary = [];
    private static List<T>? listCache;

    public static Dictionary<int, T> Dictionary => dictionary;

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
}
