using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The maps that a player has joined or may join, sorted by id.</summary>
public class RaidBossEventLobbyInfo : IFlatSerializable<RaidBossEventLobbyData>, IBaseFlatSerializable
{
    private RaidBossEventMap[]? maps;

    public RaidBossEventLobbyInfo()
    {
    }

    public RaidBossEventLobbyInfo(RaidBossEventMap[] maps)
    {
        this.maps = maps;
        Sort();
    }

    public RaidBossEventMap[]? Maps => maps;

    public void Sort()
    {
        if (maps != null)
            Array.Sort(maps, (a, b) => a.MapId.CompareTo(b.MapId));
    }

    public RaidBossEventMap? GetById(long mapId) => Array.Find(maps ?? [], m => m.MapId == mapId);

    /// <summary>
    /// Adds a map, or copies its values into the listed object with the same id, because other code keeps references to that object.
    /// </summary>
    public void InsertOrReplace(RaidBossEventMap? map)
    {
        if (map == null)
            return;
        if (GetById(map.MapId) is { } listed)
        {
            listed.CopyFromMap(map);
            return;
        }
        maps = [.. maps ?? [], map];
        Sort();
    }

    public Offset<RaidBossEventLobbyData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var lobby = RaidBossEventLobbyData.CreateRaidBossEventLobbyData(
            fbb, RaidBossEventLobbyData.CreateMapsVector(fbb, FlatArray.Serialize(fbb, maps ?? [])));
        if (finalize)
            RaidBossEventLobbyData.FinishRaidBossEventLobbyDataBuffer(fbb, lobby);
        return lobby;
    }

    public void Deserialize(RaidBossEventLobbyData data)
    {
        maps = FlatArray.Deserialize<RaidBossEventMap, RaidBossEventMapData>(data.MapsLength, data.GetMaps);
        Sort();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
