namespace Tovari;

/// <summary>
/// Master records by id, in the order of their file. They are complete before the first look-up, and from then on any
/// thread may read them: nothing changes until the whole file is loaded anew.
/// </summary>
/// <param name="name">For messages about missing records.</param>
public class MasterTable<T>(string name) where T : class
{
    private readonly Lock tableLock = new();
    private List<T>? listCache;

    public Dictionary<int, T> Dictionary { get; private set; } = [];

    public T Get(int id) => GetOrDefault(id) ?? throw new KeyNotFoundException($"There is no {name} {id}");

    public T? GetOrDefault(int id) => Dictionary.GetValueOrDefault(id);

    public bool Exists(int id) => Dictionary.ContainsKey(id);

    /// <summary>The list belongs to the table: don't change it.</summary>
    public List<T> GetList()
    {
        if (Volatile.Read(ref listCache) is { } known)
            return known;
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
