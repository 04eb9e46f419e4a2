namespace Tovari;

/// <summary>The player's statues that aren't placed in the base.</summary>
public class StorageData
{
    public const int MAX_PER_ITEM = 99;

    private const int KIND_SHIFT = 16;

    private readonly Dictionary<DecorationType, int> ownedData;

    public StorageData(Dictionary<DecorationType, int>? ownedData = null, int newCount = 0)
    {
        this.ownedData = ownedData ?? [];
        NewCount = Math.Min(newCount, this.ownedData.Values.Sum());
    }

    /// <summary>Raised with <see cref="NewCount"/> when new statues arrive or are marked as seen.</summary>
    public event Action<int>? OnNewData;

    /// <summary>Number of deliveries of new statues since the player last opened the storage.</summary>
    public int NewCount { get; private set; }

    public bool IsEmpty => ownedData.Count == 0;

    public int Get(DecorationType kind) => ownedData.GetValueOrDefault(kind);

    /// <summary>Returns how many statues the storage had no room for.</summary>
    public int Add(DecorationType kind, int count, bool isNew)
    {
        var wanted = Get(kind) + count;
        ownedData[kind] = Math.Min(wanted, MAX_PER_ITEM);
        if (isNew)
        {
            NewCount++;
            OnNewData?.Invoke(NewCount);
        }
        return Math.Max(0, wanted - MAX_PER_ITEM);
    }

    public bool TrySubtract(DecorationType kind)
    {
        var count = Get(kind);
        if (count > 1)
            ownedData[kind] = count - 1;
        else
            ownedData.Remove(kind);
        NewCount = Math.Min(NewCount, ownedData.Values.Sum());
        return count > 0;
    }

    public void ClearNew()
    {
        NewCount = 0;
        OnNewData?.Invoke(0);
    }

    /// <param name="data">Each entry contains the kind in the upper 16 bits and the count in the lower ones.</param>
    public static StorageData Deserialize(uint[] data, int newCount)
    {
        var ownedData = new Dictionary<DecorationType, int>();
        foreach (var entry in data)
        {
            if ((ushort)entry is > 0 and var count)
                ownedData[(DecorationType)(byte)(entry >> KIND_SHIFT)] = count;
        }
        return new StorageData(ownedData, newCount);
    }

    /// <summary>Returns null for an empty storage.</summary>
    public uint[]? Serialize() => IsEmpty ? null : [.. ownedData.Select(static entry => (uint)entry.Key << KIND_SHIFT | (uint)entry.Value)];
}
