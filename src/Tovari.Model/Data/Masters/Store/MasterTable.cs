namespace Tovari;

/// <summary>
/// Master records by id, in the order of their file. Any thread may read them, because the game never changes a loaded dictionary, but replaces it.
/// </summary>
/// <param name="name">Name of the records in error messages.</param>
public class MasterTable<T>(string name) where T : class
{
    private readonly Lock tableLock = new();
    private List<T>? listCache;

    public Dictionary<int, T> Dictionary { get; private set; } = [];

    public T Get(int id) => GetOrDefault(id) ?? throw new KeyNotFoundException($"There is no {name} with the id {id}");

    public T? GetOrDefault(int id) => Dictionary.GetValueOrDefault(id);

    public bool Exists(int id) => Dictionary.ContainsKey(id);

    /// <summary>Returns the table's own list. Callers must not change it.</summary>
    public List<T> GetList()
    {
        if (Volatile.Read(ref listCache) is { } cached)
            return cached;
        lock (tableLock)
            return listCache ??= [.. Dictionary.Values];
    }

    public void Add(int id, T record)
    {
        lock (tableLock)
        {
            Dictionary.AddMaster(id, record);
            listCache = null;
        }
    }

    public void Replace(Dictionary<int, T> records)
    {
        lock (tableLock)
        {
            Dictionary = records;
            listCache = null;
        }
    }
}
