namespace Tovari;

/// <summary>The story scenes of one event that are open to the player, in the order in which they opened.</summary>
public class AvailableEventStoryDatabase : IFlatSerializable<AvailableEventStoryDatabaseData>, IBaseFlatSerializable
{
    private List<uint> availableIds = [];

    public AvailableEventStoryDatabase()
    {
    }

    public AvailableEventStoryDatabase(AvailableEventStoryDatabaseData? data) => Deserialize(data);

    public IReadOnlyList<uint> AvailableIds => availableIds;

    public bool IsContains(uint uniqueId) => availableIds.Contains(uniqueId);

    /// <summary>Returns false if the scene was already open.</summary>
    public bool TryAdd(uint uniqueId)
    {
        if (IsContains(uniqueId))
            return false;
        availableIds.Add(uniqueId);
        return true;
    }

    /// <summary>Writes nothing for an empty list.</summary>
    public Offset<AvailableEventStoryDatabaseData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        if (finalize)
            throw new NoIdentifierException();
        if (availableIds.Count == 0)
            return default;
        return AvailableEventStoryDatabaseData.CreateAvailableEventStoryDatabaseData(
            fbb, AvailableEventStoryDatabaseData.CreateIdsVector(fbb, availableIds.ToArray()));
    }

    public void Deserialize(AvailableEventStoryDatabaseData? data) => availableIds = [.. FlatArray.ToNumbers<uint>(data?.GetIdsBytes())];

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
