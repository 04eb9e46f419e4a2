namespace Tovari;

/// <summary>The stamps that a player can post on timelines. Every player has the first four from the beginning.</summary>
public class StampDatabase : IFlatSerializable<StampDatabaseData>, IBaseFlatSerializable
{
    private const int MAX_HISTORY = 12;

    private static readonly int[] DEFAULT_STAMPS = [1, 2, 3, 4];

    private readonly HashSet<int> ownedData = [];
    private List<Stamp>? sortedArrayCache;

    public StampDatabase() => AddDefaults();

    public StampDatabase(StampDatabaseData? data) : this()
    {
        if (data != null)
            Deserialize(data);
    }

    /// <summary>Ids of the used stamps, the latest first.</summary>
    public List<int> History { get; } = [];

    /// <summary>Number of new stamps since the last call of <see cref="ClearNew"/>, including the default stamps. Isn't saved.</summary>
    public int NewCount { get; private set; }

    public bool IsEmpty => ownedData.Count == 0;

    /// <summary>The player's stamps in display order.</summary>
    public List<Stamp> SortedArray
    {
        get
        {
            if (sortedArrayCache == null)
            {
                sortedArrayCache = [.. ownedData.Select(Master<Stamp>.GetOrDefault).OfType<Stamp>()];
                sortedArrayCache.Sort();
            }
            return sortedArrayCache;
        }
    }

    public int FirstSetId => SortedArray.Count > 0 ? SortedArray[0].ParentId : -1;

    /// <summary>Returns where the set begins in <see cref="SortedArray"/>, or the number of stamps if the player has none of the set.</summary>
    public int GetStartIdx(int setId) => SortedArray.FindIndex(stamp => stamp.ParentId == setId) is >= 0 and var index ? index : SortedArray.Count;

    /// <summary>Returns the position of the last stamp of the set, or −1.</summary>
    public int GetEndIdx(int setId) => SortedArray.FindLastIndex(stamp => stamp.ParentId == setId);

    public void Add(int stampId, bool isNew)
    {
        if (!ownedData.Add(stampId))
            return;
        sortedArrayCache = null;
        if (isNew)
            NewCount++;
    }

    public bool TrySubtract(int stampId)
    {
        if (!ownedData.Remove(stampId))
            return false;
        sortedArrayCache = null;
        return true;
    }

    public bool IsAvailable(int stampId) => ownedData.Contains(stampId);

    public void ClearNew() => NewCount = 0;

    /// <summary>Puts a stamp at the front of the history. Returns false if the player doesn't own it.</summary>
    public bool TryUse(int stampId)
    {
        if (!IsAvailable(stampId))
            return false;
        History.Remove(stampId);
        History.Insert(0, stampId);
        return true;
    }

    public Offset<StampDatabaseData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var database = StampDatabaseData.CreateStampDatabaseData(
            fbb, StampDatabaseData.CreateAvailableVector(fbb, [.. ownedData]), StampDatabaseData.CreateHistoryVector(fbb, [.. History]));
        if (finalize)
            StampDatabaseData.FinishStampDatabaseDataBuffer(fbb, database);
        return database;
    }

    public void Deserialize(StampDatabaseData data)
    {
        ownedData.Clear();
        ownedData.UnionWith(FlatArray.ToNumbers<int>(data.GetAvailableBytes()));
        History.Clear();
        History.AddRange(FlatArray.ToNumbers<int>(data.GetHistoryBytes()).Take(MAX_HISTORY));
        sortedArrayCache = null;
        AddDefaults();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => $"StampDatabase:[Owned:{CommandUtils.ListToString(ownedData.ToList())}, History:{CommandUtils.ListToString(History)}]";

    private void AddDefaults() => Array.ForEach(DEFAULT_STAMPS, id => Add(id, true));
}
